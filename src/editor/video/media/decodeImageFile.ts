import { decodePicture } from "../../../../engine/media/pictures/decodePicture.ts";
import { pictureFile } from "../../../../engine/media/pictures/pictureFile.ts";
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
	const decoded = await decodePicture(source).catch((cause) => {
		throw new Error("Could not decode image", { cause });
	});
	const size = storedSize(decoded);
	const png = `${path.slice(0, path.length - extensionOf(path).length)}.png`;
	await writeLocalFile(png, await pictureFile(decoded, "image/png", size));
	return { path: png, ...size };
}

function storedSize({ width, height }: { width: number; height: number }) {
	const scale = Math.min(1, Math.sqrt(mostPixels / (width * height)));
	if (scale === 1) return { width, height };
	return {
		width: Math.max(2, Math.round(width * scale)),
		height: Math.max(2, Math.round(height * scale)),
	};
}
