import { MissingFileError } from "../../platform/files/fileErrors.ts";
import { checkedFile } from "../../platform/files/filePath.ts";
import {
	copyLocalFile,
	deleteLocalFile,
	localFileExists,
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import {
	buildAssetIndex,
	isAssetPath,
	isManifestAsset,
	openShippedAsset,
} from "./assetIndex.ts";
import { cloudStorage, isCloudMirroredPath } from "./cloudStorage.ts";
import {
	isRemoteOnlyPath,
	isSharedPath,
	relativeStoragePath,
} from "./storageRules.ts";

/**
 * Files by their path, wherever the storage rules put them: on the device, in the
 * cloud, or among the files that the app ships.
 */

/** Whether the media can be shown now, answered at once. */
export function mediaSourceExists(path: string): boolean {
	return isManifestAsset(path) || localFileExists(path);
}

export async function storageFileExists(path: string): Promise<boolean> {
	if (isRemoteOnlyPath(path)) return isInCloud(path);
	if (isAssetPath(path)) await buildAssetIndex();
	if (mediaSourceExists(path)) return true;
	// Nothing is lost by taking a shared file for missing while it can't be fetched.
	if (isSharedPath(path)) return isInCloud(path).catch(() => false);
	return isCloudMirroredPath(path) && isInCloud(path);
}

async function isInCloud(path: string): Promise<boolean> {
	const info = await cloudStorage().info(checkedFile(path));
	return info !== undefined;
}

/** The file's content; a local copy comes before the one that the app ships. */
export async function openStorageFile(path: string): Promise<File> {
	if (isRemoteOnlyPath(path)) return cloudStorage().open(checkedFile(path));
	try {
		return await openLocalFile(path);
	} catch (error) {
		if (!(error instanceof MissingFileError && isAssetPath(path))) throw error;
		await buildAssetIndex();
		if (!isManifestAsset(path)) throw error;
		return openShippedAsset(path);
	}
}

const reads = new Map<string, Promise<Uint8Array<ArrayBuffer>>>();

/** All bytes of a small file; whoever asks while it is being read shares the answer. */
export function loadAssetBytes(path: string): Promise<Uint8Array<ArrayBuffer>> {
	const key = relativeStoragePath(path);
	let read = reads.get(key);
	if (!read) {
		read = openStorageFile(path)
			.then(async (file) => new Uint8Array(await file.arrayBuffer()))
			.finally(() => reads.delete(key));
		reads.set(key, read);
	}
	return read;
}

/** The file as text; fails when it is none. */
export async function readAppFileString(path: string): Promise<string> {
	const bytes = await loadAssetBytes(path);
	return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
}

export async function readJsonFile(path: string): Promise<unknown> {
	return JSON.parse(await readAppFileString(path));
}

export async function writeAppFileBytes(
	path: string,
	data: Blob | BufferSource | string,
): Promise<void> {
	const remoteOnly = isRemoteOnlyPath(path);
	await Promise.all([
		remoteOnly || writeLocalFile(path, data),
		(remoteOnly || isCloudMirroredPath(path)) &&
			cloudStorage().write(checkedFile(path), new Blob([data])),
	]);
}

/** Copies a file of any size; on the device this takes neither time nor space. */
export async function copyAppFile(from: string, to: string): Promise<void> {
	const staysHere = !isRemoteOnlyPath(to) && !isCloudMirroredPath(to);
	if (staysHere && localFileExists(from)) await copyLocalFile(from, to);
	else await writeAppFileBytes(to, await openStorageFile(from));
}

export async function deleteStorageFile(path: string): Promise<void> {
	const remoteOnly = isRemoteOnlyPath(path);
	await Promise.all([
		remoteOnly || deleteLocalFile(path),
		(remoteOnly || isCloudMirroredPath(path)) &&
			cloudStorage().delete(checkedFile(path)),
	]);
}

/** When the file last changed; 1970 when there is none. */
export async function storageFileModifiedTime(path: string): Promise<Date> {
	const info = isRemoteOnlyPath(path)
		? await cloudStorage().info(checkedFile(path))
		: localFileInfo(path);
	return new Date(info?.modified ?? 0);
}
