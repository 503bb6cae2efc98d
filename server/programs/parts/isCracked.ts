import { lengthOf, raggednessOf } from "./lines.ts";

/** Cracks and folds are longer than this, by the print's longer side. */
const shortestCrackShare = 0.1;
/** What surely is damage, by the mean of what the model says of its pixels. */
const sureDamage = 0.75;
/** So ragged are cracks: wires, whiskers and the hands of clocks are smooth. */
const raggedPixels = 0.55;
/** A print has cracks that are so long together: single short ones may be branches or seams. */
const leastCrackedShare = 0.26;

/**
 * Whether a print has cracks or folds, by what may be damage on it. `shares` tells how likely each
 * pixel is damaged.
 */
export function isCracked(
	parts: readonly number[][],
	shares: Float32Array,
	{ width, height }: { width: number; height: number },
): boolean {
	let all = 0;
	for (const part of parts) {
		const length = lengthOf(part, width) / Math.max(width, height);
		if (length < shortestCrackShare) continue;
		const sum = part.reduce((sum, at) => sum + (shares[at] as number), 0);
		if (sum < sureDamage * part.length) continue;
		if (raggednessOf(part, shares, width) > raggedPixels) all += length;
	}
	return all > leastCrackedShare;
}
