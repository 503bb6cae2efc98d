import type { Margins } from "../../../../../engine/fill/growRaster.ts";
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

/** A photo within a larger one; `path` is what is seen around it. */
export function withMargins(
	photo: Size,
	{ top, right, bottom, left }: Margins,
	path?: string,
): PhotoEdit {
	const [across, down] = [1 + left + right, 1 + top + bottom];
	const [width, height] = [photo.width * across, photo.height * down];
	const cell = {
		left: left / across,
		top: top / down,
		width: 1 / across,
		height: 1 / down,
	};
	const middle = { alongX: 0.5, alongY: 0.5 };
	const around = path ? [{ cell: whole, path, ...middle }] : [];
	return {
		looks: [],
		collage: {
			photos: [...around, { cell, ...middle }],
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

/**
 * A frame around a photo: of a shape, by the photo's own, or free to be drawn. Above people there
 * is always more to show, but below they are mostly cut off: nothing there would fit their legs.
 */
export function frameAround(shape?: number, showsPeople = false): FramedPhoto {
	if (!shape) return { room: ample, frame: inner(ample) };
	const sides = { x: Math.max(1, shape), y: Math.max(1, 1 / shape) };
	// Enough to push it to and fro.
	const roomFor = (side: number) =>
		(Math.max(1.3, side + Math.min(0.5, side - 1)) - 1) / 2;
	const room = { x: roomFor(sides.x), y: roomFor(sides.y) };
	const width = sides.x / (1 + 2 * room.x);
	const height = sides.y / (1 + 2 * room.y);
	const bottom = showsPeople
		? Math.max(height, inner(room).bottom)
		: (1 + height) / 2;
	const frame = {
		left: (1 - width) / 2,
		top: bottom - height,
		right: (1 + width) / 2,
		bottom,
	};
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
