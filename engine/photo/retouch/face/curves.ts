import type { Point } from "../pull.ts";

/** A smooth line through points, as an SVG path. */
export function curve(points: readonly Point[], closed = false): string {
	const at = (index: number) => {
		const { length } = points;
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
		parts.push(
			`C${from[0] + (to[0] - before[0]) / 6} ${from[1] + (to[1] - before[1]) / 6}`,
			`${to[0] - (after[0] - from[0]) / 6} ${to[1] - (after[1] - from[1]) / 6}`,
			`${to[0]} ${to[1]}`,
		);
	}
	return parts.join(" ") + (closed ? "Z" : "");
}
