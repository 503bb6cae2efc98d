import { decodePicture } from "../../media/pictures/decodePicture.ts";
import { paperOf, pictureOn } from "../paper.ts";
import { mayBeTurned } from "./cameraNotes.ts";
import { type ColorProfile, takeProfile } from "./colorProfile.ts";

/**
 * Browsers turn a photo as its camera was held only when it is drawn: parts that are taken out
 * of it before come from the wrong places.
 */
export async function readUpright(
	photo: Blob,
	isForeign = false,
): Promise<ImageBitmap> {
	const image = await decodePicture(photo);
	if (!(await mayBeTurned(photo))) return image;
	const { width, height } = image;
	const paper = paperOf(width, height, isForeign ? "display-p3" : "srgb");
	paper.drawImage(image, 0, 0);
	image.close();
	return pictureOn(paper);
}

/**
 * A photo and what its numbers mean, where its colours go further than common ones. `read` may
 * give it smaller, and hears whether it has to keep what the browser knows of the colours.
 */
export async function readColors(
	photo: Blob,
	read = readUpright,
): Promise<{ image: ImageBitmap; profile?: ColorProfile }> {
	const { plain, profile, isForeign } = await takeProfile(photo);
	const wide = isForeign ? await wideProfile() : undefined;
	const image = await read(plain, wide !== undefined);
	return wide
		? { image: inWideNumbers(image), profile: wide }
		: { image, profile };
}

/**
 * A photo that is to lie in another one, whose colours may go further than common ones. `read`
 * may give it smaller.
 */
export async function readBeside(
	photo: Blob,
	isWide: boolean,
	read = readUpright,
): Promise<ImageBitmap> {
	if (!isWide) return read(photo);
	const { image, profile } = await readColors(photo, read);
	return profile ? image : inWideNumbers(image);
}

/** As browsers write it beside the colours of new screens; some know only common ones. */
async function wideProfile(): Promise<ColorProfile | undefined> {
	try {
		const { canvas } = paperOf(1, 1, "display-p3");
		return (await takeProfile(await canvas.convertToBlob())).profile;
	} catch {
		return undefined;
	}
}

/** So many rows at a time need little room beside a large photo. */
const rows = 256;

/** The same colours in the numbers of new screens, which nobody translates again. */
function inWideNumbers(image: ImageBitmap): ImageBitmap {
	const { width, height } = image;
	const colorSpace = "display-p3";
	const part = paperOf(width, Math.min(rows, height), colorSpace);
	const paper = paperOf(width, height);
	for (let top = 0; top < height; top += rows) {
		part.clearRect(0, 0, width, rows);
		part.drawImage(image, 0, -top);
		const count = Math.min(rows, height - top);
		const { data } = part.getImageData(0, 0, width, count, { colorSpace });
		paper.putImageData(new ImageData(data, width, count), 0, top);
	}
	image.close();
	return pictureOn(paper);
}
