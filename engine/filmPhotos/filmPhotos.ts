import { decodeJpegSmall } from "../media/pictures/decodeJpegSmall.ts";
import { decodePicture } from "../media/pictures/decodePicture.ts";
import { pictureFile } from "../media/pictures/pictureFile.ts";
import type { Size } from "../render/placement.ts";

/** More pixels at once cost memory in every frame and show no more on a phone. */
const mostPixels = 2_000_000;
/** Of photos that are so many times as long as wide, films show one part after the other. */
const longestShape = 2.5;
const longestSide = 8192;

/** Makes photos what films need. It takes a while, which the page has not. */
export class FilmPhotos {
	/** A picture of any kind that the browser reads as an upright PNG, small if it is large. */
	async convert(source: Blob): Promise<{ png: Blob; size: Size }> {
		const { image, size } = await read(source);
		const stored = storedSize(size);
		return { png: await pictureFile(image, "image/png", stored), size: stored };
	}
}

/** Large photos are read small where that is possible. */
async function read(source: Blob) {
	const small = await decodeJpegSmall(source, scaleOf);
	if (small) return small;
	const image = await decodePicture(source);
	return { image, size: { width: image.width, height: image.height } };
}

function scaleOf({ width, height }: Size): number {
	const [short, long] = [Math.min(width, height), Math.max(width, height)];
	const seenAtOnce = short * Math.min(long, longestShape * short);
	return Math.min(1, longestSide / long, Math.sqrt(mostPixels / seenAtOnce));
}

function storedSize(size: Size): Size {
	const scale = scaleOf(size);
	if (scale === 1) return size;
	return {
		width: Math.max(2, Math.round(size.width * scale)),
		height: Math.max(2, Math.round(size.height * scale)),
	};
}
