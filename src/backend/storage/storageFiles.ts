import {
	localFileExists,
	openLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { isManifestAsset } from "./assetIndex.ts";
import { type Download, openSharedFile } from "./sharedFiles.ts";
import { isSharedPath, relativeStoragePath } from "./storageRules.ts";

/**
 * Files by their path, wherever the storage rules put them: on the device, among the
 * files that the app ships, or on the asset server.
 */

/** Whether the media can be shown now, answered at once. */
export function mediaSourceExists(path: string): boolean {
	return isManifestAsset(path) || localFileExists(path);
}

/** The file's content, fetched first when it is a shared one that is not here yet. */
export async function openStorageFile(
	path: string,
	download?: Download,
): Promise<File> {
	return isSharedPath(path)
		? openSharedFile(path, download)
		: openLocalFile(path);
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
