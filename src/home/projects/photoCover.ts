import { decodePicture } from "../../../engine/media/pictures/decodePicture.ts";
import { layerImagePath } from "../../editor/photo/session/editSteps.ts";
import { scaledPicture } from "../../media/scaledPicture.ts";
import {
	listLocalFiles,
	localFileExists,
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";

const widest = 640;

const coverPath = (folder: string) => `${folder}cover.jpg`;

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

/** A small picture of the photo, for which lists would need too long; nothing once it has changed. */
export function photoCover(folder: string, photo = ""): string | undefined {
	const cover = coverPath(folder);
	return isFresh(cover, photo) ? cover : undefined;
}

const isFresh = (cover: string, photo: string) =>
	(localFileInfo(cover)?.modified ?? 0) >=
	(localFileInfo(photo)?.modified ?? 0);

export async function makePhotoCover(folder: string): Promise<void> {
	const photo = await photoOf(folder);
	if (!photo) return;
	const picture = await decodePicture(await openLocalFile(photo));
	await writeLocalFile(
		coverPath(folder),
		await scaledPicture(picture, widest, "image/jpeg"),
	);
}
