import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Repaint } from "../../../../engine/photo/retouch/repaint.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import {
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";

const whole = { left: 0, top: 0, width: 1, height: 1 };

/** Where a result belongs that is no whole new photo. */
export type RepaintedPart = Omit<Repaint, "path" | "strength">;

/**
 * Puts what was made of a photo in its place: over the part that it shows, or instead of the
 * whole photo, with all of its pixels.
 */
export async function resultEdit(
	path: string,
	photo: Size,
	part?: RepaintedPart,
): Promise<PhotoEdit> {
	const result = { kind: "repaint", path: localBase + path } as const;
	if (part) return { looks: [], retouch: [{ ...result, ...part }] };
	return {
		looks: [],
		// The photo beneath gets the result's size: a slider may mix the two.
		...inPlaceOf(photo, await sizeOfPicture(path)),
		retouch: [{ ...result, ...whole }],
	};
}

/** Gives the photo another size, or has another picture in its place. */
export const inPlaceOf = (
	photo: Size,
	{ width, height }: Size,
	path?: string,
): Pick<PhotoEdit, "collage"> => ({
	collage: {
		photos: [{ cell: whole, path, alongX: 0.5, alongY: 0.5 }],
		ratio: width / height,
		scale: Math.sqrt((width * height) / (photo.width * photo.height)),
		margin: 0,
		border: 0,
		color: "transparent",
	},
});

/** The same result, of which only a share is seen over the photo as it was. */
export const withStrength = (edit: PhotoEdit, strength: number): PhotoEdit => ({
	...edit,
	retouch: edit.retouch?.map((change) =>
		change.kind === "repaint" ? { ...change, strength } : change,
	),
});

export async function sizeOfPicture(path: string): Promise<Size> {
	const picture = await createImageBitmap(await openLocalFile(path));
	const { width, height } = picture;
	picture.close();
	return { width, height };
}
