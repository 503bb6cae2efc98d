import { checkedFolder } from "../../platform/files/filePath.ts";
import {
	copyLocalFolder,
	deleteLocalFolder,
	listLocalFiles,
	localFolderExists,
} from "../../platform/files/localFolders.ts";
import { buildAssetIndex, isAssetPath, shippedAssetsIn } from "./assetIndex.ts";
import { cloudStorage } from "./cloudStorage.ts";
import { copyAppFile, deleteStorageFile } from "./storageFiles.ts";
import { isRemoteOnlyPath } from "./storageRules.ts";
import { isCloudMirroredPath } from "./syncedFiles.ts";

function withTrailingSlash(path: string): string {
	return path.endsWith("/") ? path : `${path}/`;
}

/** The paths below a folder, without the folder's own. */
async function namesBelow(folder: string): Promise<string[]> {
	const relative = checkedFolder(folder);
	const paths = isRemoteOnlyPath(relative)
		? await cloudStorage().list(relative)
		: listLocalFiles(relative);
	if (isCloudMirroredPath(relative))
		// Without a connection, the device's files are what there is.
		paths.push(
			...(await cloudStorage()
				.list(relative)
				.catch(() => [])),
		);
	if (isAssetPath(relative)) {
		await buildAssetIndex();
		paths.push(...shippedAssetsIn(relative));
	}
	return [...new Set(paths)].sort().map((path) => path.slice(relative.length));
}

export async function storageDirExists(folder: string): Promise<boolean> {
	return localFolderExists(folder) || (await namesBelow(folder)).length > 0;
}

/** The files of a folder by name; their paths begin just as the folder was given. */
export async function listStorageFiles(
	folder: string,
	{ recursive = false, extension = "" } = {},
): Promise<string[]> {
	const names = await namesBelow(folder);
	return names
		.filter((name) => recursive || !name.includes("/"))
		.filter((name) => name.endsWith(extension))
		.map((name) => withTrailingSlash(folder) + name);
}

export async function copyStorageDir(from: string, to: string): Promise<void> {
	if (isRemoteOnlyPath(from) && isRemoteOnlyPath(to))
		return cloudStorage().copyFolder(checkedFolder(from), checkedFolder(to));
	if (isOnlyHere(from) && isOnlyHere(to)) return copyLocalFolder(from, to);
	for (const name of await namesBelow(from))
		await copyAppFile(
			withTrailingSlash(from) + name,
			withTrailingSlash(to) + name,
		);
}

/** Removes the folder; an empty one needs no making, so it is ready for new files. */
export async function deleteStorageDir(folder: string): Promise<void> {
	if (isRemoteOnlyPath(folder))
		return cloudStorage().deleteFolder(checkedFolder(folder));
	if (isOnlyHere(folder)) return deleteLocalFolder(folder);
	for (const name of await namesBelow(folder))
		await deleteStorageFile(withTrailingSlash(folder) + name);
}

function isOnlyHere(folder: string): boolean {
	const path = withTrailingSlash(folder);
	return !isRemoteOnlyPath(path) && !isCloudMirroredPath(path);
}
