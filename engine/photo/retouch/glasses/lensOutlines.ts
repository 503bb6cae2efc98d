/*
 * Holds the shapes of lenses as a few corner points each, without any real size, and rounds them
 * into closed lines. The names of the shapes form the type by which a style picks one, and
 * smoothOutline looks up its points by that name. Callers scale the result to the width and height
 * of a lens.
 */
import type { Point } from "../pull.ts";

/**
 * Starts at the temple and goes on by 30 degrees. As y grows downwards, rising angles run
 * clockwise, like the other outlines.
 */
const round = Array.from({ length: 12 }, (_, at): Point => {
	const angle = (at / 12) * Math.PI * 2;
	return [Math.cos(angle), Math.sin(angle)];
});

/**
 * The edges of lenses on the viewer's right, clockwise: from -1 at the nose to 1 at the
 * temple, and from -1 above to 1 below.
 */
const lensOutlines = {
	round,
	wayfarer: [
		[-0.97, -0.45],
		[-0.8, -0.84],
		[-0.1, -0.95],
		[0.7, -1],
		[0.96, -0.88],
		[1, -0.5],
		[0.93, 0.25],
		[0.64, 0.82],
		[0.05, 1],
		[-0.55, 0.86],
		[-0.9, 0.3],
	],
	panto: [
		[-0.93, -0.42],
		[-0.66, -0.86],
		[0, -1],
		[0.68, -0.92],
		[0.98, -0.52],
		[0.96, 0.02],
		[0.72, 0.65],
		[0.25, 0.98],
		[-0.25, 0.97],
		[-0.7, 0.58],
		[-0.93, 0.05],
	],
	aviator: [
		[-0.93, -0.62],
		[-0.62, -0.94],
		[0.1, -1],
		[0.78, -0.9],
		[1, -0.45],
		[0.95, 0.2],
		[0.66, 0.8],
		[0.2, 1],
		[-0.32, 0.84],
		[-0.74, 0.3],
		[-0.93, -0.2],
	],
	catEye: [
		[-0.96, -0.35],
		[-0.74, -0.78],
		[0, -0.88],
		[0.68, -0.98],
		[0.99, -0.98],
		[1.02, -0.55],
		[0.9, 0.25],
		[0.5, 0.84],
		[-0.1, 1],
		[-0.64, 0.78],
		[-0.93, 0.25],
	],
	square: [
		[-0.94, -0.5],
		[-0.72, -0.9],
		[0, -1],
		[0.74, -0.98],
		[0.99, -0.66],
		[0.98, -0.05],
		[0.82, 0.58],
		[0.42, 0.96],
		[-0.12, 1],
		[-0.62, 0.78],
		[-0.89, 0.25],
	],
} satisfies Record<string, readonly Point[]>;

/**
 * A shape added above becomes a valid name by itself.
 */
export type LensOutline = keyof typeof lensOutlines;

const stepsEach = 8;

/** A smooth line around an outline, as points; each has as many as its outline's times the same. */
export function smoothOutline(name: LensOutline): Point[] {
	const points: readonly Point[] = lensOutlines[name];
	const { length } = points;
	// Wraps around, so the line closes: of 11 points, index -1 is the last and 12 the second.
	const at = (index: number) => points[(index + length) % length] as Point;
	return points.flatMap((from, index) => {
		const [before, to, after] = [at(index - 1), at(index + 1), at(index + 2)];
		// A Catmull-Rom curve runs from one point to the next and passes through both. The end is
		// left out, since the next stretch begins there.
		return Array.from({ length: stepsEach }, (_, step): Point => {
			const t = step / stepsEach;
			const along = (axis: 0 | 1) =>
				from[axis] +
				0.5 *
					t *
					(to[axis] -
						before[axis] +
						t *
							(2 * before[axis] -
								5 * from[axis] +
								4 * to[axis] -
								after[axis] +
								t *
									(3 * (from[axis] - to[axis]) + after[axis] - before[axis])));
			return [along(0), along(1)];
		});
	});
}
