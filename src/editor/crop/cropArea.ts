/** A part of a picture: fractions of its width and height, from its top left corner. */
export interface CropArea {
	readonly left: number;
	readonly top: number;
	readonly right: number;
	readonly bottom: number;
}

export const wholePicture: CropArea = { left: 0, top: 0, right: 1, bottom: 1 };

/** Which sides a finger holds: -1 left or top, 1 right or bottom; 0 and 0 hold all of it. */
export interface CropHandle {
	x: -1 | 0 | 1;
	y: -1 | 0 | 1;
}

/** A side never becomes shorter. */
const shortestSideShare = 0.05;

const clamp = (value: number, least: number, most: number) =>
	Math.min(Math.max(value, least), most);

/** The largest area of a shape, in the middle. `ratio`: width by height, in fractions. */
export function largestArea(ratio: number): CropArea {
	const width = Math.min(1, ratio);
	const height = Math.min(1, 1 / ratio);
	return {
		left: (1 - width) / 2,
		top: (1 - height) / 2,
		right: (1 + width) / 2,
		bottom: (1 + height) / 2,
	};
}

/** The same part of a picture that was turned clockwise by a quarter. */
export const turnedArea = ({ left, top, right, bottom }: CropArea) => ({
	left: 1 - bottom,
	top: left,
	right: 1 - top,
	bottom: right,
});

/** The same part of a picture whose left and right have changed places. */
export const mirroredArea = ({ left, right, ...area }: CropArea) => ({
	...area,
	left: 1 - right,
	right: 1 - left,
});

/**
 * An area after a finger dragged one of its handles by a fraction of the picture. With a
 * `ratio` it keeps its shape, and the side opposite of the handle stays.
 */
export function dragArea(
	from: CropArea,
	{ x, y }: CropHandle,
	moved: { x: number; y: number },
	ratio?: number,
): CropArea {
	if (!x && !y) {
		const dx = clamp(moved.x, -from.left, 1 - from.right);
		const dy = clamp(moved.y, -from.top, 1 - from.bottom);
		return {
			left: from.left + dx,
			right: from.right + dx,
			top: from.top + dy,
			bottom: from.bottom + dy,
		};
	}
	const free = {
		left:
			x < 0
				? clamp(from.left + moved.x, 0, from.right - shortestSideShare)
				: from.left,
		right:
			x > 0
				? clamp(from.right + moved.x, from.left + shortestSideShare, 1)
				: from.right,
		top:
			y < 0
				? clamp(from.top + moved.y, 0, from.bottom - shortestSideShare)
				: from.top,
		bottom:
			y > 0
				? clamp(from.bottom + moved.y, from.top + shortestSideShare, 1)
				: from.bottom,
	};
	return ratio ? shaped(free, from, { x, y }, ratio) : free;
}

/** Gives an area its shape back, without leaving the picture. */
function shaped(
	free: CropArea,
	from: CropArea,
	{ x, y }: CropHandle,
	ratio: number,
): CropArea {
	// What stays in place: the opposite side, or the middle where neither side is held.
	const anchorX =
		x < 0 ? from.right : x > 0 ? from.left : middle(from.left, from.right);
	const anchorY =
		y < 0 ? from.bottom : y > 0 ? from.top : middle(from.top, from.bottom);
	const room = (anchor: number, side: number) =>
		side < 0
			? anchor
			: side > 0
				? 1 - anchor
				: 2 * Math.min(anchor, 1 - anchor);
	const wanted = x ? free.right - free.left : (free.bottom - free.top) * ratio;
	const width = Math.min(wanted, room(anchorX, x), room(anchorY, y) * ratio);
	const height = width / ratio;
	const start = (anchor: number, side: number, size: number) =>
		side < 0 ? anchor - size : side > 0 ? anchor : anchor - size / 2;
	const left = start(anchorX, x, width);
	const top = start(anchorY, y, height);
	return { left, top, right: left + width, bottom: top + height };
}

const middle = (a: number, b: number) => (a + b) / 2;
