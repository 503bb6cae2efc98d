/*
 * Paints missing pixels as weighted means of what the likes of the patches around them show at the
 * same place. Weights fall with a patch's cost and with its depth in the hole, for which `trustOf`
 * gives the measure. With `holds`, the differences between neighbouring pixels are averaged as
 * well, and `blend` then balances colours and differences over several rounds. Means are kept in
 * arrays in the order of `missing` and reach `data` only at the end, so that all patches are read
 * from the same picture.
 */
import type { Level } from "../raster.ts";
import { type Matches, patchReach } from "./matches.ts";

/** How much is known from a place inside the hole: less with each step away from its edge. */
export function trustOf({ width, height, hole }: Level): Float32Array {
	const depth = new Float32Array(width * height);
	const far = width + height;
	const shorten = (at: number, other: number, step: number) => {
		const way = (depth[other] as number) + step;
		if (way < (depth[at] as number)) depth[at] = way;
	};
	// Pixels marked 2 count as inside, too: only 0 is a known place from which distances start.
	for (let at = 0; at < hole.length; at++) depth[at] = hole[at] ? far : 0;
	// Distances take two sweeps. This one carries them right and down from neighbours already
	// visited, the next one left and up; with one alone, places near the hole's right or lower
	// edge would seem far too deep.
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			if (!hole[at]) continue;
			if (x > 0) shorten(at, at - 1, 1);
			if (y > 0) shorten(at, at - width, 1);
			if (x > 0 && y > 0) shorten(at, at - width - 1, 1.4);
			if (x < width - 1 && y > 0) shorten(at, at - width + 1, 1.4);
		}
	for (let y = height - 1, at = hole.length - 1; y >= 0; y--)
		for (let x = width - 1; x >= 0; x--, at--) {
			if (!hole[at]) continue;
			if (x < width - 1) shorten(at, at + 1, 1);
			if (y < height - 1) shorten(at, at + width, 1);
			if (x < width - 1 && y < height - 1) shorten(at, at + width + 1, 1.4);
			if (x > 0 && y < height - 1) shorten(at, at + width - 1, 1.4);
		}
	// One step inside gives 0.77, ten give 0.07. The limit of 200 keeps the result above zero,
	// even where no known pixel exists.
	for (let at = 0; at < depth.length; at++)
		depth[at] = Math.exp(-0.26 * Math.min(depth[at] as number, 200));
	return depth;
}

/** How strongly colours hold against what their surroundings ask for. */
interface Holds {
	/** On smooth ground. */
	smooth: number;
	/** Where so much goes on, they keep to their own. */
	roughest: number;
	/** So often they are balanced: as far as they can flow. */
	rounds: number;
}

/** Paints the hole: each pixel as the likes of all patches around it would have it. */
export function blendPatches(
	level: Level,
	{ targets, likes, costs }: Matches,
	trust: Float32Array,
	/** Without, pieces keep their own colours. */
	holds?: Holds,
): void {
	const { width, height, data, missing } = level;
	const weights = new Float32Array(likes.length);
	const sorted = Int32Array.from(targets, (at) => costs[at] as number).sort();
	// Three quarters of the targets cost no more than about this. Adding 1 avoids a division by
	// zero when all of them match exactly.
	const usual = (sorted[Math.trunc(sorted.length * 0.75)] ?? 0) + 1;
	// A patch at the usual cost keeps 0.61 of its trust, one at four times that 0.14. The tiny
	// rest keeps the sum of weights above zero when the exponential vanishes.
	for (const at of targets)
		weights[at] =
			(trust[at] as number) * Math.exp(-(costs[at] as number) / (2 * usual)) +
			1e-30;
	const colors = new Float32Array(missing.length * 4);
	// Each missing pixel has 16 numbers: four directions for each of its four parts.
	const steps = new Float32Array(holds ? missing.length * 16 : 0);
	const roughness = new Float32Array(holds ? missing.length : 0);
	const row = width * 4;
	for (let index = 0; index < missing.length; index++) {
		const at = missing[index] as number;
		const y = Math.trunc(at / width);
		const x = at - y * width;
		// Patches must lie wholly in the picture, so their middles keep `patchReach` away from its
		// edges. At x = 0 both limits become `patchReach`, which leaves a single column of
		// middles.
		const left = Math.max(-patchReach, patchReach - x);
		const right = Math.min(patchReach, width - 1 - patchReach - x);
		const top = Math.max(-patchReach, patchReach - y);
		const bottom = Math.min(patchReach, height - 1 - patchReach - y);
		// At the picture's edge the offset is 0: the pixel is compared with itself and asks for no
		// difference.
		const toLeft = x > 0 ? 4 : 0;
		const toRight = x < width - 1 ? 4 : 0;
		const up = y > 0 ? row : 0;
		const down = y < height - 1 ? row : 0;
		let sum = 0;
		const to = index * 4;
		for (let y = top; y <= bottom; y++)
			for (let x = left; x <= right; x++) {
				const away = y * width + x;
				const weight = weights[at + away] as number;
				// `away` leads from this pixel to the patch's middle, so going back by it from the
				// like gives the matching pixel there: with `away` 1 and a like at 500, that is
				// 499.
				const from = ((likes[at + away] as number) - away) * 4;
				sum += weight;
				for (let part = 0; part < 4; part++) {
					const i = from + part;
					const value = data[i] as number;
					(colors[to + part] as number) += weight * value;
					if (!holds) continue;
					const fromLeft = value - (data[i - toLeft] as number);
					const fromRight = value - (data[i + toRight] as number);
					const fromAbove = value - (data[i - up] as number);
					const fromBelow = value - (data[i + down] as number);
					const step = (to + part) * 4;
					(steps[step] as number) += weight * fromLeft;
					(steps[step + 1] as number) += weight * fromRight;
					(steps[step + 2] as number) += weight * fromAbove;
					(steps[step + 3] as number) += weight * fromBelow;
					// On an even slope the differences cancel out, as 20 between 10 and 30 gives
					// 10 - 10 = 0. Only grain, lines and edges count as rough.
					(roughness[index] as number) +=
						weight * Math.abs(fromLeft + fromRight + fromAbove + fromBelow);
				}
			}
		for (let part = to; part < to + 4; part++) (colors[part] as number) /= sum;
		if (!holds) continue;
		for (let step = to * 4; step < to * 4 + 16; step++)
			(steps[step] as number) /= sum;
		(roughness[index] as number) /= sum;
	}
	if (holds) blend(level, colors, steps, roughness, holds);
	for (let index = 0; index < missing.length; index++)
		for (let part = 0; part < 4; part++)
			data[(missing[index] as number) * 4 + part] = colors[
				index * 4 + part
			] as number;
}

/**
 * Lets colours flow into each other and into those around the hole, while details stay. `steps`
 * tells how each colour should differ from its neighbours: left, right, above and below.
 */
function blend(
	{ width, height, data, hole, missing }: Level,
	colors: Float32Array,
	steps: Float32Array,
	roughness: Float32Array,
	{ smooth, roughest, rounds }: Holds,
): void {
	const own = Float32Array.from(colors);
	const picture = Float32Array.from(data);
	// Leads from a pixel to its index in `missing`, or to -1 where it isn't missing.
	const places = new Int32Array(hole.length).fill(-1);
	for (let index = 0; index < missing.length; index++) {
		const at = missing[index] as number;
		places[at] = index;
		for (let part = 0; part < 4; part++)
			picture[at * 4 + part] = colors[index * 4 + part] as number;
	}
	// Both neighbours have a say in how they differ: what one gets, the other gives.
	const wanted = new Float32Array(colors.length);
	const neighbors = new Int32Array(missing.length * 4).fill(-1);
	const ways = [-1, 1, -width, width];
	for (let index = 0; index < missing.length; index++) {
		const at = missing[index] as number;
		const x = at % width;
		const isInside = [
			x > 0,
			x < width - 1,
			at >= width,
			at < width * (height - 1),
		];
		for (let way = 0; way < 4; way++) {
			const other = at + (ways[way] as number);
			// Nothing flows in from pixels marked 2; their place among the neighbours stays -1.
			if (!isInside[way] || hole[other] === 2) continue;
			neighbors[index * 4 + way] = other;
			const otherIndex = places[other] as number;
			for (let part = 0; part < 4; part++) {
				// `ways` has the order in which `steps` was filled, and `way ^ 1` turns left into
				// right and above into below.
				const step = steps[(index * 4 + part) * 4 + way] as number;
				const back =
					otherIndex < 0
						? -step
						: (steps[(otherIndex * 4 + part) * 4 + (way ^ 1)] as number);
				// If this pixel wants to be 6 lighter than the other, and the other 2 darker than
				// this one, they settle on 4 and -4. A known neighbour has no wish, so the full
				// step counts.
				(wanted[index * 4 + part] as number) += (step - back) / 2;
			}
		}
	}
	// A slope goes on, but not beyond the colours that the picture has.
	const least = [255, 255, 255, 255];
	const most = [0, 0, 0, 0];
	for (let at = 0; at < hole.length; at++) {
		// Pixels marked 2 do widen the range, though no colour flows from them.
		if (hole[at] === 1) continue;
		for (let part = 0; part < 4; part++) {
			const value = data[at * 4 + part] as number;
			if (value < (least[part] as number)) least[part] = value;
			if (value > (most[part] as number)) most[part] = value;
		}
	}
	for (let round = 0; round < rounds; round++)
		for (let index = 0; index < missing.length; index++) {
			const at = missing[index] as number;
			const rough = Math.min((roughness[index] as number) / roughest, 1);
			// Half of `roughest` adds 0.25, all of it or more adds 1, which is as much as one
			// neighbour weighs.
			const hold = smooth + rough * rough;
			for (let part = 0; part < 4; part++) {
				let sum =
					(wanted[index * 4 + part] as number) +
					hold * (own[index * 4 + part] as number);
				let count = hold;
				for (let way = index * 4; way < index * 4 + 4; way++) {
					const other = neighbors[way] as number;
					if (other < 0) continue;
					sum += picture[other * 4 + part] as number;
					count++;
				}
				const i = at * 4 + part;
				const before = picture[i] as number;
				// Goes 1.8 times as far as the balance asks, from 100 past 110 to 118, so that
				// colours cross a large hole in fewer rounds. At 2 or more it would no longer
				// settle. Pixels later in the same round already see the new value.
				const next = before + 1.8 * (sum / count - before);
				picture[i] = Math.min(
					Math.max(next, least[part] as number),
					most[part] as number,
				);
			}
		}
	for (let index = 0; index < missing.length; index++)
		for (let part = 0; part < 4; part++)
			colors[index * 4 + part] = picture[
				(missing[index] as number) * 4 + part
			] as number;
}
