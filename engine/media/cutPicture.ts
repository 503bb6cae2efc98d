import type { Area } from "../render/placement.ts";

/** A part of a picture, in whole pixels. */
export function cutPicture(
	picture: ImageBitmap,
	{ left, top, width, height }: Area,
): Promise<ImageBitmap> {
	return createImageBitmap(picture, left, top, width, height, {
		// Firefox's graphics side gets the whole picture unless the part has a size of its own.
		resizeWidth: width,
		resizeHeight: height,
	});
}
