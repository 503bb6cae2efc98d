/*
 * Fills the missing pixels of a level from patches that were found to be like those around them.
 * Weights come first: trustOf measures how deep each place lies in the hole, and vote joins that
 * with how well each patch matched. Then vote averages, for each missing pixel, what the patches
 * over it propose, and writes the result into the level's own data. When blending is asked for, it
 * also averages local differences between neighbouring pixels, from which blend works out colours
 * that run on smoothly from the hole's edge.
 */
import { type Matches, reach } from "./patches.ts";
import type { Level } from "./raster.ts";

/** How much is known from a place inside the hole: less with each step away from its edge. */
export function trustOf({ width, height, hole }: Level): Float32Array {
	// Holds the way to the nearest known pixel, in steps of 1 straight and 1.4 aslant. The start
	// value, far, is longer than any such way through the picture, so that the first real one
	// replaces it.
	const depth = new Float32Array(width * height);
	const far = width + height;
	const shorten = (at: number, other: number, step: number) => {
		const way = (depth[other] as number) + step;
		if (way < (depth[at] as number)) depth[at] = way;
	};
	for (let at = 0; at < hole.length; at++) depth[at] = hole[at] ? far : 0;
	// This pass brings ways from the left and from above, the next one from the right and from
	// below. Each relies on neighbours that it has already finished, so the directions of the
	// loops matter.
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
	// Known pixels get 1, a pixel one step inside 0.77, and one two steps inside 0.59. The limit
	// of 200 keeps trust above zero, however large the hole is.
	for (let at = 0; at < depth.length; at++)
		depth[at] = Math.exp(-0.26 * Math.min(depth[at] as number, 200));
	return depth;
}

/** Paints the hole: each pixel as the likes of all patches around it would have it. */
export function vote(
	level: Level,
	{ targets, likes, costs }: Matches,
	trust: Float32Array,
	isBlended: boolean,
): void {
	const { width, height, data, missing } = level;
	const weights = new Float32Array(likes.length);
	const sorted = Int32Array.from(targets, (at) => costs[at] as number).sort();
	// Costs are measured against one that three quarters of the targets stay within. The added 1
	// prevents a division by zero when all of them match exactly.
	const usual = (sorted[Math.trunc(sorted.length * 0.75)] ?? 0) + 1;
	// Places that are no targets keep the weight 0, so each missing pixel needs a target among the
	// patches over it. The tiny addend keeps the sum above zero where the product is too small for
	// a float.
	for (const at of targets)
		weights[at] =
			(trust[at] as number) * Math.exp(-(costs[at] as number) / (2 * usual)) +
			1e-30;
	const colors = new Float32Array(missing.length * 4);
	const curves = new Float32Array(isBlended ? missing.length * 4 : 0);
	const roughness = new Float32Array(isBlended ? missing.length : 0);
	const row = width * 4;
	for (let index = 0; index < missing.length; index++) {
		const at = missing[index] as number;
		const y = Math.trunc(at / width);
		const x = at - y * width;
		// Only patches that lie wholly in the picture have a say, so their centres stay `reach`
		// away from its border. For x = 0, just the column at x = `reach` is left.
		const left = Math.max(-reach, reach - x);
		const right = Math.min(reach, width - 1 - reach - x);
		const top = Math.max(-reach, reach - y);
		const bottom = Math.min(reach, height - 1 - reach - y);
		// At the border a step of 0 lets a pixel stand in for the neighbour it lacks, which then
		// adds nothing to the curve.
		const toLeft = x > 0 ? 4 : 0;
		const toRight = x < width - 1 ? 4 : 0;
		const up = y > 0 ? row : 0;
		const down = y < height - 1 ? row : 0;
		let sum = 0;
		const to = index * 4;
		for (let part = 0; part < 4; part++) colors[to + part] = 0;
		for (let y = top; y <= bottom; y++)
			for (let x = left; x <= right; x++) {
				const away = y * width + x;
				const weight = weights[at + away] as number;
				// The pixel lies `away` before the patch's centre, so its model lies as far before
				// the centre of the like. If the patch one to the right is like the one at 500,
				// the colour comes from 499.
				const from = ((likes[at + away] as number) - away) * 4;
				sum += weight;
				for (let part = 0; part < 4; part++) {
					const i = from + part;
					const value = data[i] as number;
					(colors[to + part] as number) += weight * value;
					if (!isBlended) continue;
					const curve =
						4 * value -
						(data[i - toLeft] as number) -
						(data[i + toRight] as number) -
						(data[i - up] as number) -
						(data[i + down] as number);
					(curves[to + part] as number) += weight * curve;
					(roughness[index] as number) += weight * Math.abs(curve);
				}
			}
		for (let part = 0; part < 4; part++) {
			(colors[to + part] as number) /= sum;
			if (isBlended) (curves[to + part] as number) /= sum;
		}
		if (isBlended) (roughness[index] as number) /= sum;
	}
	if (isBlended) blend(level, colors, curves, roughness);
	// Written only now, since until here every pixel's vote has read the data as it was.
	for (let index = 0; index < missing.length; index++)
		for (let part = 0; part < 4; part++)
			data[(missing[index] as number) * 4 + part] = colors[
				index * 4 + part
			] as number;
}

/** How strongly colours hold against what their surroundings ask for: on smooth ground … */
const smoothHold = 0.003;
/** … and where so much goes on that they keep to their own. */
const roughest = 100;

/** Lets colours flow into each other and into those around the hole, while details stay. */
function blend(
	{ width, height, data, hole, missing }: Level,
	colors: Float32Array,
	curves: Float32Array,
	roughness: Float32Array,
): void {
	const own = Float32Array.from(colors);
	const picture = new Float32Array(data.length);
	for (let at = 0; at < data.length; at++) picture[at] = data[at] as number;
	for (let index = 0; index < missing.length; index++)
		for (let part = 0; part < 4; part++)
			picture[(missing[index] as number) * 4 + part] = colors[
				index * 4 + part
			] as number;
	const row = width * 4;
	// Each round moves the pixels in place, so later ones already see the new colours of earlier
	// ones.
	for (let round = 0; round < 60; round++)
		for (let index = 0; index < missing.length; index++) {
			const at = missing[index] as number;
			const x = at % width;
			const toLeft = x > 0 && hole[at - 1] !== 2 ? 4 : 0;
			const toRight = x < width - 1 && hole[at + 1] !== 2 ? 4 : 0;
			const up = at >= width && hole[at - width] !== 2 ? row : 0;
			const isBelow = at < width * (height - 1) && hole[at + width] !== 2;
			const down = isBelow ? row : 0;
			const rough = Math.min((roughness[index] as number) / roughest, 1);
			// Roughness 50 gives a hold of 0.253; from 100 on it stays at 1.003, where the pixel's
			// own colour counts as much as one neighbour.
			const hold = smoothHold + rough * rough;
			for (let part = 0; part < 4; part++) {
				const i = at * 4 + part;
				const around =
					(picture[i - toLeft] as number) +
					(picture[i + toRight] as number) +
					(picture[i - up] as number) +
					(picture[i + down] as number);
				const wanted =
					(around +
						(curves[index * 4 + part] as number) +
						hold * (own[index * 4 + part] as number)) /
					(4 + hold);
				// Going 1.8 times as far as wanted gets there in fewer rounds. From 2 on, the
				// colours would no longer settle.
				(picture[i] as number) += 1.8 * (wanted - (picture[i] as number));
			}
		}
	for (let index = 0; index < missing.length; index++)
		for (let part = 0; part < 4; part++)
			colors[index * 4 + part] = picture[
				(missing[index] as number) * 4 + part
			] as number;
}
