import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Repaint } from "../../../../engine/photo/retouch/repaint.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import {
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";

const whole = { left: 0, top: 0, width: 1, height: 1 };

/** More pixels than this take too much of a phone's memory, and Safari draws no more. */
const mostPixels = 4096 ** 2;

/**
 * Where a result belongs that is no whole new photo, by fractions of it. One that is larger than
 * the photo has it within, and lets it go on beyond its sides.
 */
export type RepaintedPart = Omit<Repaint, "path" | "strength">;

/** Another picture than the photo as it stands. */
interface PictureBeneath extends Size {
	path?: string;
}

/**
 * Puts what was made of a photo in its place: over the part that it shows, or instead of the
 * whole photo, with all of its pixels. A part was taken from what lies `beneath`.
 */
export async function resultEdit(
	path: string,
	photo: Size,
	part?: RepaintedPart,
	beneath: PictureBeneath = photo,
): Promise<PhotoEdit> {
	const result = { kind: "repaint", path: localBase + path } as const;
	if (part && isLarger(part))
		return {
			...withRoom(photo, part, beneath),
			retouch: [{ ...result, ...whole }],
		};
	if (part)
		return {
			looks: [],
			...(beneath !== photo && inPlaceOf(photo, beneath)),
			retouch: [{ ...result, ...part }],
		};
	return {
		looks: [],
		// The photo beneath gets the result's size: a slider may mix the two.
		...inPlaceOf(photo, await sizeOfPicture(path)),
		retouch: [{ ...result, ...whole }],
	};
}

const isLarger = ({ width, height }: RepaintedPart) => width > 1 || height > 1;

/** A photo with see-through room around it, as far as an area reaches beyond its sides. */
export function withRoom(
	photo: Size,
	{ left, top, width, height }: RepaintedPart,
	beneath: PictureBeneath = photo,
): PhotoEdit {
	const size = {
		width: beneath.width * width,
		height: beneath.height * height,
	};
	const most = Math.max(mostPixels, photo.width * photo.height);
	const scale = Math.min(1, Math.sqrt(most / (size.width * size.height)));
	const cell = {
		left: -left / width,
		top: -top / height,
		width: 1 / width,
		height: 1 / height,
	};
	const larger = {
		width: size.width * scale,
		height: size.height * scale,
		path: beneath.path,
	};
	return { looks: [], ...inPlaceOf(photo, larger, cell) };
}

/** Gives the photo another size, or has another picture in its place. */
const inPlaceOf = (
	photo: Size,
	{ width, height, path }: PictureBeneath,
	cell = whole,
): Pick<PhotoEdit, "collage"> => ({
	collage: {
		photos: [{ cell, path, alongX: 0.5, alongY: 0.5 }],
		ratio: width / height,
		scale: Math.sqrt((width * height) / (photo.width * photo.height)),
		margin: 0,
		border: 0,
		color: "transparent",
	},
});

/** Whether an edit holds what the server has made. */
export const isResult = (edit: PhotoEdit | undefined): boolean =>
	edit?.retouch?.some(({ kind }) => kind === "repaint") ?? false;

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
