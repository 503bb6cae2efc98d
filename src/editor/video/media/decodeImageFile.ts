import { convertFilmPhoto } from "../../../native/filmPhotos.ts";
import { writeLocalFile } from "../../../platform/files/localFiles.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";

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
	const { png, size } = await convertFilmPhoto(source).catch((cause) => {
		throw new Error("Could not decode image", { cause });
	});
	const target = `${path.slice(0, path.length - extensionOf(path).length)}.png`;
	await writeLocalFile(target, png);
	return { path: target, ...size };
}
