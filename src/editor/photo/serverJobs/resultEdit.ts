import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import { openLocalFile } from "../../../platform/files/localFiles.ts";

const whole = { left: 0, top: 0, width: 1, height: 1 };

/** Puts another picture in the place of a photo, with all of its pixels. */
export async function resultEdit(
	path: string,
	photo: Size,
): Promise<PhotoEdit> {
	const { width, height } = await sizeOfPicture(path);
	return {
		looks: [],
		collage: {
			photos: [{ cell: whole, path, alongX: 0.5, alongY: 0.5 }],
			ratio: width / height,
			scale: Math.sqrt((width * height) / (photo.width * photo.height)),
			margin: 0,
			border: 0,
			color: "transparent",
		},
	};
}

export async function sizeOfPicture(path: string): Promise<Size> {
	const picture = await createImageBitmap(await openLocalFile(path));
	const { width, height } = picture;
	picture.close();
	return { width, height };
}
