import type { MaskPicture } from "../../mask/maskPicture.ts";
import { type Edge, edgesInto } from "../edges/edges.ts";
import { levelOf, type Raster } from "../raster.ts";

/** At this size of a photo's longer side only clear edges are left. */
export const edgesSide = 512;
/** Where a filling covers a photo by more than this, from 0 to 255, it is seen. */
const coveredLevels = 20;
/** Frames, posts and cars have edges that bend less than this. */
const straightBend = 0.02;
/** Edges go on for so many pixels in a hole, or to its other side … */
const followedPixels = 16;
const shortestEdgePixels = 12;
/** … give or take so much aside for each pixel, … */
const driftPerPixel = 0.15;
/** … and are seen in this share of them, with this share of their contrast. */
const leastSeenShare = 0.6;
const leastContrastShare = 0.4;
/** People see it when edges of this length, times their contrast, break off together. */
const strikingLength = 8000;

/**
 * Whether straight edges around a hole break off where it begins: what stands half behind the
 * thing that goes is torn then. `others` stand before the hole, and their edges end there anyway.
 */
export function hasTornEdges(
	photo: Raster,
	filled: Raster,
	{ alpha }: MaskPicture,
	others: readonly MaskPicture[],
	most = strikingLength,
): boolean {
	const hole = alpha.map((share) => (share > coveredLevels ? 1 : 0));
	let torn = 0;
	for (const edge of edgesInto(levelOf(photo, hole))) {
		const [x = 0, y = 0] = [edge.xs[0], edge.ys[0]];
		const start = Math.round(y) * photo.width + Math.round(x);
		if (
			others.some((other) => (other.alpha[start] as number) > 127) ||
			Math.abs(edge.bend) > straightBend
		)
			continue;
		const change = changeAcross(edge.colors);
		if (!goesOn(edge, change, filled, hole))
			torn += edge.xs.length * Math.hypot(...change);
	}
	return torn > most;
}

/** How the colours on an edge's right differ from those on its left. */
function changeAcross(colors: Float32Array): number[] {
	const sum = (from: number, part: number) =>
		[0, 3, 6].reduce(
			(sum, at) => sum + (colors[from + at + part] as number),
			0,
		);
	return [0, 1, 2].map(
		(part) => (sum(colors.length - 9, part) - sum(0, part)) / 3,
	);
}

function goesOn(
	{ xs, ys, toX, toY }: Edge,
	change: readonly number[],
	{ width, height, data }: Raster,
	hole: Uint8Array,
): boolean {
	const pixelAt = (along: number, aside: number) => {
		const x = Math.round((xs[0] as number) + toX * along - toY * aside);
		const y = Math.round((ys[0] as number) + toY * along + toX * aside);
		return x < 0 || y < 0 || x >= width || y >= height ? -1 : y * width + x;
	};
	const contrast = change.reduce((sum, value) => sum + value ** 2, 0);
	/** Which share of the edge's contrast is between both sides of a place. */
	const shareAt = (along: number, aside: number) => {
		const [left, right] = [aside - 2.5, aside + 2.5].map((to) =>
			pixelAt(along, to),
		) as [number, number];
		if (left < 0 || right < 0) return 0;
		const alike = change.reduce(
			(sum, value, part) =>
				sum +
				value *
					((data[right * 4 + part] as number) -
						(data[left * 4 + part] as number)),
			0,
		);
		return alike / contrast;
	};
	let [way, kept] = [0, 0];
	// The hole's rim still shows what was there.
	for (let along = 4; way < followedPixels; along++, way++) {
		const at = pixelAt(along, 0);
		if (at < 0 || (way > 3 && !hole[at])) break;
		const reach = 2 + driftPerPixel * along;
		for (let aside = -reach; aside <= reach; aside++)
			if (shareAt(along, aside) > leastContrastShare) {
				kept++;
				break;
			}
	}
	return way <= shortestEdgePixels || kept > leastSeenShare * way;
}
