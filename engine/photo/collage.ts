import type { FaceArea } from "../models/faces/findFaces.ts";
import type { Size } from "../render/placement.ts";
import { paperOf, pictureOn } from "./paper.ts";
import { partWithFaces } from "./partWithFaces.ts";

/** A place in a collage, as fractions of what lies within its border. */
export interface CollageCell {
	left: number;
	top: number;
	width: number;
	height: number;
}

const whole: CollageCell = { left: 0, top: 0, width: 1, height: 1 };

/** One photo in its place, which it fills. */
interface CollagePhoto {
	cell: CollageCell;
	/** Where it lies; the photo that is being edited when absent. */
	path?: string;
	/**
	 * All that may be seen of it; the whole photo when absent. Photos that phones have expanded
	 * may name it as long as that step is still to be drawn.
	 */
	part?: CollageCell;
	/** Which part is seen when it is wider or higher than its place, from 0 to 1, once somebody has moved it. */
	alongX?: number;
	alongY?: number;
	/** Whose faces are kept in sight until then. */
	people?: PeopleInPhoto;
}

export interface PeopleInPhoto {
	faces: readonly FaceArea[];
	/** Width by height of the photo. */
	ratio: number;
}

/** Photos beside each other, as one photo. */
export interface Collage {
	photos: readonly CollagePhoto[];
	/** Width by height; that of the photo when absent. */
	ratio?: number;
	/** So many times as large as the photo in each direction; 1 when absent. */
	scale?: number;
	/** Between the photos and around them, in fractions of the shorter side. */
	margin: number;
	border: number;
	/** What is seen between them. */
	color: string;
}

/** It has as many pixels as the photo that it is made of, unless it is scaled. */
export function collageSize(
	{ width, height }: Size,
	{ ratio = width / height, scale = 1 }: Pick<Collage, "ratio" | "scale">,
): Size {
	const newHeight = Math.sqrt((width * height) / ratio) * scale;
	return {
		width: Math.max(1, Math.round(newHeight * ratio)),
		height: Math.max(1, Math.round(newHeight)),
	};
}

/** More pixels than this take too much of a phone's memory, and Safari draws no more. */
const mostPixels = 4096 ** 2;

/** How large a collage has to be so that the largest of its photos loses nothing by a small one. */
export function scaleFor(photo: Size, others: readonly Size[]): number {
	const pixels = others.map(({ width, height }) => width * height);
	const wanted = Math.min(mostPixels, Math.max(...pixels));
	return Math.max(1, Math.sqrt(wanted / (photo.width * photo.height)));
}

/** Where a photo stands in a collage of this size, in pixels. */
export function placeInCollage(
	{ left, top, width, height }: CollageCell,
	size: Size,
	{ margin, border }: Pick<Collage, "margin" | "border">,
) {
	const short = Math.min(size.width, size.height);
	// Each photo gives half of a gap; those at the edge get theirs back.
	const half = (margin * short) / 2;
	const edge = border * short - half;
	const across = size.width - 2 * edge;
	const down = size.height - 2 * edge;
	return {
		left: edge + left * across + half,
		top: edge + top * down + half,
		width: Math.max(1, width * across - 2 * half),
		height: Math.max(1, height * down - 2 * half),
	};
}

/** Which part of a photo is seen in its place: its middle, unless that would cut off a head. */
export function alongIn(
	place: Size,
	{ alongX, alongY, people }: CollagePhoto,
): { alongX: number; alongY: number } {
	if (!people || alongX !== undefined || alongY !== undefined)
		return { alongX: alongX ?? 0.5, alongY: alongY ?? 0.5 };
	const wider = place.width / place.height / people.ratio;
	const [width, height] = [Math.min(1, wider), Math.min(1, 1 / wider)];
	const middle = { x: (1 - width) / 2, y: (1 - height) / 2, width, height };
	const { left, top } = partWithFaces(middle, people.faces);
	return {
		alongX: width < 1 ? left / (1 - width) : 0.5,
		alongY: height < 1 ? top / (1 - height) : 0.5,
	};
}

/** `open` reads one of the other photos; they are there one after the other. */
export async function arrange(
	photo: ImageBitmap,
	collage: Collage,
	open: (path: string) => Promise<ImageBitmap>,
): Promise<ImageBitmap> {
	const size = collageSize(photo, collage);
	const paper = paperOf(size.width, size.height);
	paper.fillStyle = collage.color;
	paper.fillRect(0, 0, size.width, size.height);
	paper.imageSmoothingQuality = "high";
	for (const photoIn of collage.photos) {
		const { cell, path, part = whole } = photoIn;
		const place = placeInCollage(cell, size, collage);
		const { alongX, alongY } = alongIn(place, photoIn);
		const picture = path ? await open(path) : photo;
		const across = picture.width * part.width;
		const down = picture.height * part.height;
		const scale = Math.max(place.width / across, place.height / down);
		const width = place.width / scale;
		const height = place.height / scale;
		paper.drawImage(
			picture,
			picture.width * part.left + (across - width) * alongX,
			picture.height * part.top + (down - height) * alongY,
			width,
			height,
			place.left,
			place.top,
			place.width,
			place.height,
		);
		if (picture !== photo) picture.close();
	}
	return pictureOn(paper);
}
