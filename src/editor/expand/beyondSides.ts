import type { Size } from "../../../engine/render/placement.ts";
import type { CropArea } from "../crop/cropArea.ts";

/** What is seen of a picture and beyond its sides, by fractions of it, from its top left corner. */
export interface AreaAround {
	left: number;
	top: number;
	width: number;
	height: number;
}

/** A picture without anything around it. */
export const wholePhoto: AreaAround = { left: 0, top: 0, width: 1, height: 1 };

/** The same around a photo that was turned clockwise by a quarter. */
export const turnedAround = (area: AreaAround): AreaAround => ({
	left: 1 - area.top - area.height,
	top: area.left,
	width: area.height,
	height: area.width,
});

/** What a frame may cover beside the photo, left and right, above and below, by its size. */
interface Room {
	x: number;
	y: number;
}

const ample: Room = { x: 0.5, y: 0.5 };

/** A photo in the room in which its frame is drawn. */
export interface FramedPhoto {
	room: Room;
	/** Width by height, in fractions of all that is seen. */
	ratio?: number;
	frame: CropArea;
}

/**
 * A frame around a photo: of a shape, by the photo's own, or free to be drawn. `larger` times
 * what it has to be, it leaves the photo smaller in it.
 */
export function frameAround(shape?: number, larger = 1): FramedPhoto {
	if (!shape) return { room: ample, frame: inner(ample) };
	const sides = {
		x: larger * Math.max(1, shape),
		y: larger * Math.max(1, 1 / shape),
	};
	// Enough to push it to and fro.
	const roomFor = (side: number) =>
		Math.max(0.15, Math.min(0.25, (side - 1) / 2) + (side - 1) / 2);
	const room = { x: roomFor(sides.x), y: roomFor(sides.y) };
	const width = sides.x / (1 + 2 * room.x);
	const height = sides.y / (1 + 2 * room.y);
	const [left, top] = [(1 - width) / 2, (1 - height) / 2];
	const frame = { left, top, right: left + width, bottom: top + height };
	return { room, frame, ratio: width / height };
}

/** The whole room, by the photo that stands in its middle. */
export const wholeRoom = ({ x, y }: Room): AreaAround => ({
	left: -x,
	top: -y,
	width: 1 + 2 * x,
	height: 1 + 2 * y,
});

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

/** What a frame covers, in whole pixels of the photo, as fractions of it. */
export function areaIn(frame: CropArea, room: Room, photo: Size): AreaAround {
	const own = inner(room);
	const added = (share: number, room: number, side: number) =>
		Math.max(0, Math.round(share * (1 + 2 * room) * side)) / side;
	const left = added(own.left - frame.left, room.x, photo.width);
	const right = added(frame.right - own.right, room.x, photo.width);
	const top = added(own.top - frame.top, room.y, photo.height);
	const bottom = added(frame.bottom - own.bottom, room.y, photo.height);
	return {
		left: -left,
		top: -top,
		width: 1 + left + right,
		height: 1 + top + bottom,
	};
}
