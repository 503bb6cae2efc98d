import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";

/** Places are looked at so far apart, and may have moved by so much, in the mask's pixels. */
const stepPixels = 2;
const farthestMovedPixels = 12;
/** Colours around a place that differ by less, from 0 to 1, are those of the same place. */
const sameLook = 0.04;
/** So much nearer a place counts as alike for each pixel: most things stay nearly where they are. */
const costOfPixel = 0.0005;
/** What changes by less than that is an edge. */
const leastChange = 0.6;

/**
 * Tells how much of what is cut out of a film comes or goes from picture to picture though it is seen
 * before and after: a leg that blinks, not one that moves.
 */
export class BlinkingParts {
	#before?: { colors: Colors; shares: Float32Array };

	/** The share of the mask that came or went; it has the size of the colours. */
	next(colors: Colors, { shares }: RoughMask): number {
		const before = this.#before;
		this.#before = { colors, shares };
		if (before?.shares.length !== shares.length) return 0;
		const { width, height } = colors;
		const margin = farthestMovedPixels + stepPixels;
		let [changed, covered] = [0, 0];
		for (let y = 0; y < height; y += stepPixels)
			for (let x = 0; x < width; x += stepPixels) {
				const at = y * width + x;
				const share = shares[at] as number;
				covered += share;
				const isInside =
					x >= margin &&
					y >= margin &&
					x < width - margin &&
					y < height - margin;
				const difference = Math.abs(share - (before.shares[at] as number));
				if (!isInside || difference < leastChange) continue;
				const from = sameIn(colors, before.colors, at);
				if (from === undefined) continue;
				if (Math.abs(share - (before.shares[from] as number)) > leastChange)
					changed++;
			}
		return changed / (covered + 1);
	}
}

/** Where a place was in the picture before; nothing when it wasn't seen there. */
function sameIn(now: Colors, before: Colors, at: number): number | undefined {
	const { width } = now;
	const around = [
		0,
		-2 * stepPixels,
		2 * stepPixels,
		-2 * stepPixels * width,
		2 * stepPixels * width,
	];
	let [least, same] = [sameLook, -1];
	for (
		let down = -farthestMovedPixels;
		down <= farthestMovedPixels;
		down += stepPixels
	)
		for (
			let right = -farthestMovedPixels;
			right <= farthestMovedPixels;
			right += stepPixels
		) {
			const from = at + down * width + right;
			let difference = costOfPixel * (Math.abs(down) + Math.abs(right));
			for (const way of around) {
				difference += differenceOf(now, before, at + way, from + way) / 5;
				if (difference >= least) break;
			}
			if (difference < least) [least, same] = [difference, from];
		}
	return same < 0 ? undefined : same;
}

const differenceOf = (now: Colors, before: Colors, at: number, from: number) =>
	(Math.abs((now.red[at] ?? 0) - (before.red[from] ?? 0)) +
		Math.abs((now.green[at] ?? 0) - (before.green[from] ?? 0)) +
		Math.abs((now.blue[at] ?? 0) - (before.blue[from] ?? 0))) /
	3;
