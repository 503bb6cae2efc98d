/** Where a zoomed picture stands: moved by x and y pixels, `scale` times its size. */
export interface ViewTransform {
	readonly x: number;
	readonly y: number;
	readonly scale: number;
}

export const atRest: ViewTransform = { x: 0, y: 0, scale: 1 };

interface Point {
	x: number;
	y: number;
}

/** Zooms around a point, which stays where it is; points count from the middle. */
export function zoomAround(
	from: ViewTransform,
	point: Point,
	scale: number,
): ViewTransform {
	const factor = scale / from.scale;
	return {
		x: point.x - (point.x - from.x) * factor,
		y: point.y - (point.y - from.y) * factor,
		scale,
	};
}

/** Keeps the picture over its place: no gap opens at its edges. */
export function keepInside(
	{ x, y, scale }: ViewTransform,
	width: number,
	height: number,
	mostScale: number,
): ViewTransform {
	const kept = Math.min(mostScale, Math.max(1, scale));
	const across = (width * (kept - 1)) / 2;
	const down = (height * (kept - 1)) / 2;
	return {
		x: Math.min(across, Math.max(-across, x)),
		y: Math.min(down, Math.max(-down, y)),
		scale: kept,
	};
}
