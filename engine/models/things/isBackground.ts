import type { Place } from "../../mask/parts/areas.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";

/** Skies, floors and tables reach along so much of a picture's edge, which things hardly do … */
const leastEdgeShare = 0.22;
/** … unless the picture is about them: then they stand out by this share. */
const mostSubjectShare = 0.3;
/** At the very edge models see badly. */
const badEdgePixels = 3;
/** So far from a small thing fingers land that mean it, by the picture's longer side. */
const fingerWidth = 0.07;

/** Whether what was found is no thing but what lies behind them all. */
export function isBackground(found: RoughMask, subject?: RoughMask): boolean {
	const { width, height, shares } = found;
	const standsOut = subject && stretch(subject.shares, subject, found);
	let [all, shared, edge] = [0, 0, 0];
	for (const [at, share] of shares.entries()) {
		if (share <= 0.5) continue;
		all++;
		shared += standsOut?.[at] ?? 0;
		const [x, y] = [at % width, Math.floor(at / width)];
		if (x === badEdgePixels || x === width - 1 - badEdgePixels) edge++;
		if (y === badEdgePixels || y === height - 1 - badEdgePixels) edge++;
	}
	return (
		edge > leastEdgeShare * 2 * (width + height) &&
		shared < mostSubjectShare * all
	);
}

/** What the background leaves out beside a place: a finger that has hit nothing may mean that. */
export function leftOutBeside(
	{ width, height, shares }: RoughMask,
	{ x, y }: Place,
): Place | undefined {
	const awayOf = distanceTo({ width, height }, { x, y });
	let [found, least]: [Place | undefined, number] = [undefined, 0.5];
	for (const [at, share] of shares.entries()) {
		if (share >= least || awayOf(at) > fingerWidth) continue;
		const [column, row] = [at % width, Math.floor(at / width)];
		found = { x: (column + 0.5) / width, y: (row + 0.5) / height };
		least = share;
	}
	return found;
}

/**
 * Whether a thing is so small that a finger beside it can mean it: larger ones are hit. What the
 * model half sees elsewhere, too, is none.
 */
export function isMissed(
	{ shares, ...size }: RoughMask,
	place: Place,
): boolean {
	const awayOf = distanceTo(size, place);
	return (
		shares.some((share) => share > 0.5) &&
		shares.every((share, at) => share < 0.25 || awayOf(at) < 2 * fingerWidth)
	);
}

/** By the picture's longer side. */
const distanceTo =
	({ width, height }: Size, { x, y }: Place) =>
	(at: number) =>
		Math.hypot(
			(at % width) + 0.5 - x * width,
			Math.floor(at / width) + 0.5 - y * height,
		) / Math.max(width, height);
