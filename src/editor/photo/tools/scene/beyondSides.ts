import type { Margins, Sides } from "../../../../../engine/fill/growRaster.ts";
import type { MaskPicture } from "../../../../../engine/mask/maskPicture.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { CollageCell } from "../../../../../engine/photo/collage.ts";
import type { PhotoEdit } from "../../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../../engine/render/placement.ts";
import type { CropArea } from "../../../crop/cropArea.ts";

/** More pixels than this take too much of a phone's memory, and Safari draws no more. */
const mostPixels = 4096 ** 2;

/** What a frame may cover beside the photo, left and right, above and below, by its size. */
interface Room {
	x: number;
	y: number;
}

const ample: Room = { x: 0.5, y: 0.5 };

const whole: CollageCell = { left: 0, top: 0, width: 1, height: 1 };

export const noMargins: Margins = { top: 0, right: 0, bottom: 0, left: 0 };

/** A photo within a larger one; `path` is what is seen around it, and in place of its border. */
export function withMargins(
	photo: Size,
	{ top, right, bottom, left }: Margins,
	path?: string,
	border = noMargins,
): PhotoEdit {
	const [across, down] = [1 + left + right, 1 + top + bottom];
	const [width, height] = [photo.width * across, photo.height * down];
	const part = {
		left: border.left,
		top: border.top,
		width: 1 - border.left - border.right,
		height: 1 - border.top - border.bottom,
	};
	const cell = {
		left: (left + part.left) / across,
		top: (top + part.top) / down,
		width: part.width / across,
		height: part.height / down,
	};
	const middle = { alongX: 0.5, alongY: 0.5 };
	const around = path ? [{ cell: whole, path, ...middle }] : [];
	return {
		looks: [],
		collage: {
			photos: [...around, { cell, part, ...middle }],
			ratio: width / height,
			scale: Math.sqrt(
				Math.min(
					width * height,
					Math.max(mostPixels, photo.width * photo.height),
				) /
					(photo.width * photo.height),
			),
			margin: 0,
			border: 0,
			color: "transparent",
		},
	};
}

/** A photo in the room in which its frame is drawn. */
export interface FramedPhoto {
	room: Room;
	/** Width by height, in fractions of all that is seen. */
	ratio?: number;
	frame: CropArea;
}

/** On which sides of a photo its subject is cut off: nothing there would fit it. */
export type CutOff = Sides;

export const nothingCutOff: CutOff = {
	top: false,
	right: false,
	bottom: false,
	left: false,
};

/** A subject is cut off where it touches a side, and covers so much of what lies beside it. */
const leastCovered = 0.04;
/** So far reaches what lies beside a side, by the longer one: right at it, masks are weak. */
const nearSide = 0.02;
const leastTouching = 0.005;

/** Tells by what covers a subject where it goes on beyond the photo, or beneath its border. */
export function cutOffBy(
	{ width, height, alpha }: MaskPicture,
	border = noMargins,
): CutOff {
	const first = {
		top: Math.ceil(border.top * height),
		right: Math.ceil(border.right * width),
		bottom: Math.ceil(border.bottom * height),
		left: Math.ceil(border.left * width),
	};
	const depth = Math.ceil(Math.max(width, height) * nearSide);
	const isCut = (
		count: number,
		at: (index: number, away: number) => number,
	) => {
		let [touching, near] = [0, 0];
		for (let index = 0; index < count; index++) {
			const covers = (away: number) => (alpha[at(index, away)] as number) > 127;
			if (covers(0)) touching++;
			for (let away = 0; away < depth; away++)
				if (covers(away)) {
					near++;
					break;
				}
		}
		return touching > leastTouching * count && near > leastCovered * count;
	};
	return {
		top: isCut(width, (x, away) => (first.top + away) * width + x),
		right: isCut(height, (y, away) => (y + 1) * width - 1 - first.right - away),
		bottom: isCut(
			width,
			(x, away) => (height - 1 - first.bottom - away) * width + x,
		),
		left: isCut(height, (y, away) => y * width + first.left + away),
	};
}

const sideOfFaces = 256;

/** What covers a subject, and faces as well. */
export function withFaces(
	subject: MaskPicture | undefined,
	faces: readonly Pick<FoundFace, "box">[],
): MaskPicture | undefined {
	if (!faces.length) return subject;
	const { width, height } = subject ?? {
		width: sideOfFaces,
		height: sideOfFaces,
	};
	const alpha = subject?.alpha.slice() ?? new Uint8Array(width * height);
	for (const { box } of faces) {
		const within = (share: number, side: number) =>
			Math.round(Math.min(Math.max(share, 0), 1) * side);
		const [left, right] = [box.x, box.x + box.width].map((x) =>
			within(x, width),
		);
		const [top, bottom] = [box.y, box.y + box.height].map((y) =>
			within(y, height),
		) as [number, number];
		for (let y = top; y < bottom; y++)
			alpha.fill(
				255,
				y * width + (left as number),
				y * width + (right as number),
			);
	}
	return { width, height, alpha };
}

/** Whether a frame reaches beyond a side where the subject is cut off. */
export function needsSubject(margins: Margins, cutOff: CutOff): boolean {
	const sides = Object.keys(cutOff) as (keyof CutOff)[];
	return sides.some((side) => cutOff[side] && margins[side] > 0);
}

/** The outermost lines of many photos are a little darker: beyond them that would be seen. */
const leastHidden = 3 / 800;

/** What of a photo is hidden by what goes on beyond it: its border, and the end of it. */
export function hiddenBy(margins: Margins, border: Margins): Margins {
	const on = (side: keyof Margins) =>
		Math.max(border[side], margins[side] ? leastHidden : 0);
	return {
		top: on("top"),
		right: on("right"),
		bottom: on("bottom"),
		left: on("left"),
	};
}

/** The sides that are in one of two. */
export const eitherOf = (some: Sides, others: Sides): Sides => ({
	top: some.top || others.top,
	right: some.right || others.right,
	bottom: some.bottom || others.bottom,
	left: some.left || others.left,
});

/**
 * A frame around a photo: of a shape, by the photo's own, or free to be drawn. Where its subject
 * is cut off on one side, the other one gets all that is new.
 */
export function frameAround(
	shape?: number,
	cutOff: CutOff = nothingCutOff,
): FramedPhoto {
	if (!shape) return { room: ample, frame: inner(ample) };
	const sides = { x: Math.max(1, shape), y: Math.max(1, 1 / shape) };
	const { top, right, bottom, left } = cutOff;
	// Enough to push it to and fro.
	const roomFor = (side: number, isOneSided: boolean) =>
		Math.max(
			0.15,
			isOneSided ? side - 1 : Math.min(0.25, (side - 1) / 2) + (side - 1) / 2,
		);
	const room = {
		x: roomFor(sides.x, left !== right),
		y: roomFor(sides.y, top !== bottom),
	};
	const width = sides.x / (1 + 2 * room.x);
	const height = sides.y / (1 + 2 * room.y);
	const photo = inner(room);
	const from = (
		size: number,
		near: boolean,
		far: boolean,
		own: number,
		end: number,
	) => (near === far ? (1 - size) / 2 : near ? own : end - size);
	const x = from(width, left, right, photo.left, photo.right);
	const y = from(height, top, bottom, photo.top, photo.bottom);
	const frame = { left: x, top: y, right: x + width, bottom: y + height };
	return { room, frame, ratio: width / height };
}

/** Where the photo itself stands. */
function inner({ x, y }: Room): CropArea {
	const [left, top] = [x / (1 + 2 * x), y / (1 + 2 * y)];
	return { left, top, right: 1 - left, bottom: 1 - top };
}

/** Whether a frame cuts nothing off the photo. */
export function holdsPhoto(frame: CropArea, room: Room): boolean {
	const photo = inner(room);
	const least = 1e-6;
	return (
		frame.left <= photo.left + least &&
		frame.top <= photo.top + least &&
		frame.right >= photo.right - least &&
		frame.bottom >= photo.bottom - least
	);
}

/** What a frame adds on each side, in whole pixels of the photo, as fractions of it. */
export function marginsOf(frame: CropArea, room: Room, photo: Size): Margins {
	const own = inner(room);
	const share = (added: number, room: number, side: number) =>
		Math.max(0, Math.round(added * (1 + 2 * room) * side)) / side;
	return {
		top: share(own.top - frame.top, room.y, photo.height),
		right: share(frame.right - own.right, room.x, photo.width),
		bottom: share(frame.bottom - own.bottom, room.y, photo.height),
		left: share(own.left - frame.left, room.x, photo.width),
	};
}
