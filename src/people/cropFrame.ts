/** A square on a photo, in parts of the photo's width. */
export interface Frame {
	left: number;
	top: number;
	side: number;
}

/** In the middle of a photo that is `height` times as high as wide. */
export function firstFrame(height: number): Frame {
	const side = 0.7 * Math.min(1, height);
	return { left: (1 - side) / 2, top: (height - side) / 2, side };
}

/** It never leaves the photo. */
export function moved(
	{ left, top, side }: Frame,
	height: number,
	x: number,
	y: number,
): Frame {
	return {
		left: Math.max(0, Math.min(left + x, 1 - side)),
		top: Math.max(0, Math.min(top + y, height - side)),
		side,
	};
}

/** By the corner: the opposite one stays, and the photo's ends hold it. */
export function resized(
	{ left, top, side }: Frame,
	height: number,
	by: number,
	least: number,
): Frame {
	const room = Math.min(1 - left, height - top);
	return { left, top, side: Math.min(Math.max(side + by, least), room) };
}
