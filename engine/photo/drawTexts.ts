import type { OpenFile } from "../render/openFile.ts";
import { type BoxText, paintBoxText } from "../render/text/boxText.ts";
import { paperOf, pictureOn } from "./paper.ts";

/** Words over a photo, placed where it was so wide and high. */
export interface PhotoTexts {
	width: number;
	height: number;
	items: readonly BoxText[];
}

/** The photo with the words painted into it; the one before is given back. */
export async function drawTexts(
	image: ImageBitmap,
	{ width, height, items }: PhotoTexts,
	openFile: OpenFile,
): Promise<ImageBitmap> {
	const context = paperOf(image.width, image.height);
	context.drawImage(image, 0, 0);
	context.scale(image.width / width, image.height / height);
	for (const item of items) await paintBoxText(context, item, openFile);
	image.close();
	return pictureOn(context);
}
