/*
 * Turns rows of points into SVG path text; the strip between two rows becomes one closed outline,
 * smoothed like any other.
 */
import type { Point } from "../../pull.ts";

/** A smooth line through points, as an SVG path. */
export function curve(points: readonly Point[], closed = false): string {
	const at = (index: number) => {
		const { length } = points;
		// A closed line wraps round to its other end; an open one repeats its end points as their
		// own neighbours.
		return points[
			closed
				? (index + length) % length
				: Math.min(length - 1, Math.max(0, index))
		] as Point;
	};
	const [x, y] = at(0);
	const parts = [`M${x} ${y}`];
	for (let i = 0; i < points.length - (closed ? 0 : 1); i++) {
		const [before, from, to, after] = [at(i - 1), at(i), at(i + 1), at(i + 2)];
		// Catmull-Rom handles: a sixth of the way between a point's neighbours, so pieces join
		// without a kink.
		parts.push(
			`C${from[0] + (to[0] - before[0]) / 6} ${from[1] + (to[1] - before[1]) / 6}`,
			`${to[0] - (after[0] - from[0]) / 6} ${to[1] - (after[1] - from[1]) / 6}`,
			`${to[0]} ${to[1]}`,
		);
	}
	return parts.join(" ") + (closed ? "Z" : "");
}

/** The area between two rows of points, `share` of the way from the first to the second. */
export function band(
	near: readonly Point[],
	far: readonly Point[],
	share: number,
): string {
	const edge = far.map(([x, y], index): Point => {
		// Rows may differ in length: with 9 near and 7 far points, index 1 falls at 1.33, a third
		// past near[1].
		const at = (index / (far.length - 1)) * (near.length - 1);
		const [from, to] = [near[Math.floor(at)], near[Math.ceil(at)]] as [
			Point,
			Point,
		];
		const part = at % 1;
		const nearX = from[0] + (to[0] - from[0]) * part;
		const nearY = from[1] + (to[1] - from[1]) * part;
		return [nearX + (x - nearX) * share, nearY + (y - nearY) * share];
	});
	// Reversed, so that the outline returns along the edge instead of crossing itself.
	return curve([...near, ...edge.toReversed()], true);
}
