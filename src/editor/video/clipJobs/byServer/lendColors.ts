/*
 * Reads the photo upright, repaints its full area from the painted file with only the colours
 * taken over, and writes the outcome to `to` as a PNG.
 */
import { pictureFile } from "../../../../../engine/media/pictures/pictureFile.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import { repaint } from "../../../../../engine/photo/retouch/repaint.ts";
import {
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";

/** Gives a photo the colours of a painted one, and nothing else of it. */
export async function lendColors(
	painted: string,
	photo: string,
	to: string,
): Promise<void> {
	const whole = { left: 0, top: 0, width: 1, height: 1 };
	const plain = await readUpright(await openLocalFile(photo));
	const colored = await repaint(
		plain,
		{ ...whole, path: painted, onlyColors: true },
		openLocalFile,
		false,
	);
	// Must wait until `repaint` has resolved, as that still reads these pixels.
	plain.close();
	await writeLocalFile(to, await pictureFile(colored, "image/png"));
}
