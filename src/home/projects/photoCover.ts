import { decodePicture } from "../../../engine/media/decodePicture.ts";
import { layerImagePath } from "../../editor/photo/session/editSteps.ts";
import { scaledPicture } from "../../media/scaledPicture.ts";
import {
	listLocalFiles,
	localFileExists,
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { whenProjectIsFree } from "../../project/projectLock.ts";

const widest = 640;
const making = new Set<string>();

/** The photo as it was left, in full size; nothing while it is still arriving. */
export async function photoOf(folder: string): Promise<string | undefined> {
	const current = `${folder}proc/current.json`;
	if (localFileExists(current)) {
		const number = Number(await (await openLocalFile(current)).text());
		const path = layerImagePath(folder, number);
		if (localFileExists(path)) return path;
	}
	return listLocalFiles(folder).find((path) =>
		path.startsWith(`${folder}source.`),
	);
}

/**
 * A small picture of the photo: lists would need too long for the large one. It is
 * made anew in the background when the photo has changed; lists hear of that.
 */
export function photoCover(folder: string, photo: string): string | undefined {
	const cover = `${folder}cover.jpg`;
	if (!isFresh(cover, photo) && !making.has(cover)) {
		making.add(cover);
		makeCover(folder, cover)
			.catch((error) => logWarning(`No small picture of ${photo}`, error))
			.finally(() => making.delete(cover));
	}
	return localFileExists(cover) ? cover : undefined;
}

const isFresh = (cover: string, photo: string) =>
	(localFileInfo(cover)?.modified ?? 0) >=
	(localFileInfo(photo)?.modified ?? 0);

async function makeCover(folder: string, cover: string): Promise<void> {
	// Whoever edits it needs the memory, and leaves a cover behind.
	await whenProjectIsFree(folder);
	const photo = await photoOf(folder);
	if (!photo || isFresh(cover, photo)) return;
	const picture = await decodePicture(await openLocalFile(photo));
	await writeLocalFile(
		cover,
		await scaledPicture(picture, widest, "image/jpeg"),
	);
}
