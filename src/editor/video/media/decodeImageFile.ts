import { decodeJpegSmall } from "../../../../engine/media/pictures/decodeJpegSmall.ts";
import { decodePicture } from "../../../../engine/media/pictures/decodePicture.ts";
import { pictureFile } from "../../../../engine/media/pictures/pictureFile.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import { writeLocalFile } from "../../../platform/files/localFiles.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";

/** Larger photos cost memory in every frame and show no more on a phone. */
const mostPixels = 2_000_000;

interface DecodedImage {
	path: string;
	width: number;
	height: number;
}

/**
 * Stores a picture of any kind that the browser reads as an upright PNG beside
 * `path`, scaled down when it is large.
 */
export async function decodeImageFile(
	source: Blob,
	path: string,
): Promise<DecodedImage> {
	const { image, size } = await readPicture(source).catch((cause) => {
		throw new Error("Could not decode image", { cause });
	});
	const stored = storedSize(size);
	const png = `${path.slice(0, path.length - extensionOf(path).length)}.png`;
	await writeLocalFile(png, await pictureFile(image, "image/png", stored));
	return { path: png, ...stored };
}

/** Large photos are read small where that is possible. */
async function readPicture(source: Blob) {
	const small = await decodeJpegSmall(source, scaleOf);
	if (small) return small;
	const image = await decodePicture(source);
	return { image, size: { width: image.width, height: image.height } };
}

const scaleOf = ({ width, height }: Size): number =>
	Math.min(1, Math.sqrt(mostPixels / (width * height)));

function storedSize(size: Size): Size {
	const scale = scaleOf(size);
	if (scale === 1) return size;
	return {
		width: Math.max(2, Math.round(size.width * scale)),
		height: Math.max(2, Math.round(size.height * scale)),
	};
}
