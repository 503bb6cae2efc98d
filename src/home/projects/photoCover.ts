import { decodePicture } from "../../../engine/media/pictures/decodePicture.ts";
import { finishedPhoto } from "../../editor/photo/session/finishedPhoto.ts";
import { scaledPicture } from "../../media/scaledPicture.ts";
import {
	localFileInfo,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { readShownStep } from "../../project/history/notedSteps.ts";

const widestPixels = 640;

const coverPath = (folder: string) => `${folder}cover.jpg`;

/** A small picture of a photo, for which lists would need too long; nothing once it was edited. */
export function photoCover(folder: string, edited: number): string | undefined {
	const cover = coverPath(folder);
	return (localFileInfo(cover)?.modified ?? 0) >= edited ? cover : undefined;
}

export async function makePhotoCover(folder: string): Promise<void> {
	const isShownSince = async () => (await readShownStep(folder))?.since;
	for (let drawn: number | undefined; ; ) {
		drawn = await isShownSince();
		const photo = await openLocalFile(await finishedPhoto(folder));
		await writeLocalFile(
			coverPath(folder),
			await scaledPicture(
				await decodePicture(photo),
				widestPixels,
				"image/jpeg",
			),
		);
		// What the server has made of it may have come meanwhile: the cover would count as newer.
		if ((await isShownSince()) === drawn) return;
	}
}
