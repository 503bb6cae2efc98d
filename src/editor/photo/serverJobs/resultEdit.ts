import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import {
	localBase,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import { subjectOfResult } from "./subjectOfResult.ts";

const whole = { left: 0, top: 0, width: 1, height: 1 };

/** More pixels than this take too much of a phone's memory, and Safari draws no more. */
const mostPixels = 4096 ** 2;

/** A file that was made of a photo, and the size of its picture. */
export interface MadePicture extends Size {
	path: string;
	/** A mask with what a photo without background shows of it. */
	subject?: string;
}

/**
 * Puts what was made of a photo in its place (see `placedOn`). `sent` is what the server has got
 * of it.
 */
export const resultEdit = async (
	path: string,
	photo: Size,
	part?: RepaintedPart,
	sent?: Blob,
): Promise<PhotoEdit> =>
	placedOn(photo, await openResult(path, part, sent), part);

/** Looks at what was made, which a photo without background shows only in part. */
export async function openResult(
	path: string,
	part?: RepaintedPart,
	sent?: Blob,
): Promise<MadePicture> {
	const subject =
		part?.isCutOut && sent ? await subjectOfResult(path, sent) : undefined;
	return { path, subject, ...(await sizeOfPicture(path)) };
}

/** Lays a picture over the part of the photo that it shows, or takes it instead, with all of its pixels. */
export function placedOn(
	photo: Size,
	{ path, subject, ...size }: MadePicture,
	part?: RepaintedPart,
): PhotoEdit {
	const result = {
		kind: "repaint",
		path: localBase + path,
		subject: subject && localBase + subject,
	} as const;
	if (part && isLarger(part))
		return {
			...withRoom(photo, part),
			retouch: [{ ...result, ...whole }],
		};
	if (part) {
		const { isCutOut: _, places, ...all } = part;
		return {
			looks: [],
			retouch: (places ?? [all]).map((place) => ({ ...result, ...place })),
		};
	}
	return {
		looks: [],
		// The photo beneath gets the result's size: a slider may mix the two.
		...inPlaceOf(photo, size),
		retouch: [{ ...result, ...whole }],
	};
}

export const isLarger = ({ width, height }: RepaintedPart) =>
	width > 1 || height > 1;

/** A photo with see-through room around it, as far as an area reaches beyond its sides. */
export function withRoom(
	photo: Size,
	{ left, top, width, height }: RepaintedPart,
): PhotoEdit {
	const size = { width: photo.width * width, height: photo.height * height };
	const most = Math.max(mostPixels, photo.width * photo.height);
	const scale = Math.min(1, Math.sqrt(most / (size.width * size.height)));
	const cell = {
		left: -left / width,
		top: -top / height,
		width: 1 / width,
		height: 1 / height,
	};
	const larger = { width: size.width * scale, height: size.height * scale };
	return { looks: [], ...inPlaceOf(photo, larger, cell) };
}

/** Gives the photo another size. */
const inPlaceOf = (
	photo: Size,
	{ width, height }: Size,
	cell = whole,
): Pick<PhotoEdit, "collage"> => ({
	collage: {
		photos: [{ cell, alongX: 0.5, alongY: 0.5 }],
		ratio: width / height,
		scale: Math.sqrt((width * height) / (photo.width * photo.height)),
		margin: 0,
		border: 0,
		color: "transparent",
	},
});

/** Whether everything in the photo is after an edit where it was before, by fractions of it. */
export const keepsPlaces = ({ collage, shape }: PhotoEdit): boolean =>
	!shape &&
	(!collage ||
		collage.photos.every(
			({ cell, path }) => !path && cell.width === 1 && cell.height === 1,
		));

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
