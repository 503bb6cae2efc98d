import { checkedFile } from "../../platform/files/filePath.ts";
import {
	copyLocalFile,
	localFileExists,
	openLocalFile,
	updateLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { buildAssetIndex, isAssetPath, isManifestAsset } from "./assetIndex.ts";
import { cloudStorage } from "./cloudStorage.ts";
import {
	type Download,
	isOnAssetServer,
	openSharedFile,
} from "./sharedFiles.ts";
import {
	isRemoteOnlyPath,
	isSharedPath,
	relativeStoragePath,
} from "./storageRules.ts";
import {
	changeSyncedFile,
	isCloudMirroredPath,
	refreshSyncedFile,
} from "./syncedFiles.ts";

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
	if (isSharedPath(path)) return isOnAssetServer(path);
	return isCloudMirroredPath(path) && isInCloud(path);
}

async function isInCloud(path: string): Promise<boolean> {
	const info = await cloudStorage().info(checkedFile(path));
	return info !== undefined;
}

/** The file's content, fetched first when it is a shared one that is not here yet. */
export async function openStorageFile(
	path: string,
	download?: Download,
): Promise<File> {
	if (isRemoteOnlyPath(path)) return cloudStorage().open(checkedFile(path));
	if (isSharedPath(path)) return openSharedFile(path, download);
	await refreshSyncedFile(path);
	return openLocalFile(path);
}

/**
 * Makes a shared file available on this device: a look, a font, music, a sticker,
 * a model. Answers whether it can be read now, also without a network; no when it
 * could not be loaded or was cancelled. Asking again tries again.
 */
export async function downloadAppFileToLocal(
	path: string,
	download?: Download,
): Promise<boolean> {
	try {
		await openStorageFile(path, download);
		return true;
	} catch (error) {
		if (!download?.signal?.aborted)
			logWarning(`Could not download ${path}`, error);
		return false;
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
	if (isRemoteOnlyPath(path)) {
		const version = crypto.randomUUID();
		await cloudStorage().write(checkedFile(path), new Blob([data]), version);
		return;
	}
	await changeSyncedFile(path, () => writeLocalFile(path, data));
}

/** Makes a file of what is in it now, which nobody changes meanwhile; what `change` fails for stays. */
export async function updateAppFile(
	path: string,
	change: (file: File | undefined) => Promise<string>,
): Promise<void> {
	await changeSyncedFile(path, () => updateLocalFile(path, change));
}

/** Copies a file of any size; on the device this takes neither time nor space. */
export async function copyAppFile(from: string, to: string): Promise<void> {
	if (isRemoteOnlyPath(to) || !localFileExists(from))
		return writeAppFileBytes(to, await openStorageFile(from));
	await changeSyncedFile(to, () => copyLocalFile(from, to));
}
