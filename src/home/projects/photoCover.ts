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

/** Written with each step, whose picture may follow much later. */
const currentPath = (folder: string) => `${folder}proc/current.json`;

/** The photo as it was left, in full size; nothing while it is still arriving. */
export async function photoOf(folder: string): Promise<string | undefined> {
	const current = currentPath(folder);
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
export function photoCover(folder: string): string | undefined {
	const cover = coverPath(folder);
	const made = localFileInfo(cover)?.modified;
	const changed = localFileInfo(currentPath(folder))?.modified ?? 0;
	return made !== undefined && made >= changed ? cover : undefined;
}

export async function makePhotoCover(folder: string): Promise<void> {
	const photo = await photoOf(folder);
	// A step without its picture is worked out when the photo is opened.
	const isWhole = !listLocalFiles(`${folder}proc/`).some((path) =>
		path.endsWith("_edit.json"),
	);
	if (!photo || !isWhole) return;
	const picture = await decodePicture(await openLocalFile(photo));
	await writeLocalFile(
		coverPath(folder),
		await scaledPicture(picture, widest, "image/jpeg"),
	);
}
