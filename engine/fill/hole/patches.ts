/*
 * Pairs each patch that touches the hole with a known patch that looks like it, and makes the
 * pairs better step by step. findPatches sets up the arrays of Matches, which the other functions
 * change in place. Likes then need a start, from guess, takeNearest or enlarge, before measure can
 * fill in the costs. improve relies on those costs, so measure has to run again whenever the
 * picture has changed.
 */
import type { Level } from "../raster.ts";
import type { Dice } from "./dice.ts";
import { type Found, type Matches, patchReach } from "./matches.ts";
import type { TimesCopied } from "./timesCopied.ts";

/** Finds the patches around the hole; their likes are still to be found. */
export function findPatches({ width, height, hole }: Level): Matches {
	const likes = new Int32Array(width * height).fill(-1);
	const isKnown = new Uint8Array(width * height);
	// 1 where the hole is within reach, 2 where it is just beyond.
	const rows = new Uint8Array(width * height);
	// Looks along rows first, then down columns of those results, so that 7 + 7 reads tell what is
	// in a patch of 49 pixels.
	for (let y = 0; y < height; y++)
		for (let x = patchReach; x < width - patchReach; x++) {
			const at = y * width + x;
			let touches = 0;
			for (let step = -patchReach; step <= patchReach; step++)
				touches |= hole[at + step] as number;
			// A known patch needs one more pixel free of the hole on each side. In the first and
			// last column of middles this reads from a neighbouring row, which does no harm: it
			// sets only the 2, and those middles never count as known.
			if (hole[at - patchReach - 1] || hole[at + patchReach + 1]) touches |= 2;
			rows[at] = touches;
		}
	let count = 0;
	let known = 0;
	const found = new Int32Array(width * height);
	for (let y = patchReach; y < height - patchReach; y++)
		for (let x = patchReach; x < width - patchReach; x++) {
			const at = y * width + x;
			let touches = 0;
			for (let step = -patchReach; step <= patchReach; step++)
				touches |= rows[at + step * width] as number;
			if (
				rows[at - (patchReach + 1) * width] ||
				rows[at + (patchReach + 1) * width]
			)
				touches |= 2;
			if (touches & 1) found[count++] = at;
			else if (
				!touches &&
				x > patchReach &&
				x < width - patchReach - 1 &&
				y > patchReach &&
				y < height - patchReach - 1
			) {
				isKnown[at] = 1;
				known++;
			}
		}
	const targets = found.slice(0, count);
	const costs = new Int32Array(width * height);
	return { targets, likes, costs, isKnown, known };
}

/** How much two patches differ; any number from `enough` on when they differ by more. */
function difference(
	data: Uint8ClampedArray,
	width: number,
	one: number,
	other: number,
	enough: number,
): number {
	const row = width * 4;
	let a = (one - patchReach * width - patchReach) * 4;
	let b = (other - patchReach * width - patchReach) * 4;
	let sum = 0;
	for (let y = -patchReach; y <= patchReach; y++) {
		for (let x = 0; x < (2 * patchReach + 1) * 4; x += 4) {
			const red = (data[a + x] as number) - (data[b + x] as number);
			const green = (data[a + x + 1] as number) - (data[b + x + 1] as number);
			const blue = (data[a + x + 2] as number) - (data[b + x + 2] as number);
			const texture = (data[a + x + 3] as number) - (data[b + x + 3] as number);
			sum += red * red + green * green + blue * blue + texture * texture;
		}
		// Stops after a row once the candidate has lost. The sum is then incomplete, so it may
		// only be compared with `enough`, not kept as a cost.
		if (sum >= enough) return sum;
		a += row;
		b += row;
	}
	return sum;
}

/** Measures the likes again, after the picture changed. */
export function measure(level: Level, matches: Matches): void {
	const { targets, likes, costs } = matches;
	// Each target must have a like by now. The limit is never reached: 49 pixels * 4 bytes * 255
	// ** 2 is 12,744,900, so costs are complete and fit into 32 bits.
	for (const at of targets)
		costs[at] = difference(
			level.data,
			level.width,
			at,
			likes[at] as number,
			2 ** 30,
		);
}

/** Gives each patch without a like any to start with. */
export function guess({ targets, likes, isKnown }: Matches, dice: Dice): void {
	for (const at of targets) {
		// A missing like becomes 0, the picture's corner, which is never known, so dice are
		// thrown; a known like stays. Without any known patch this would not end.
		let like = Math.max(0, likes[at] as number);
		while (!isKnown[like]) like = dice.throw(isKnown.length);
		likes[at] = like;
	}
}

/** Lets each patch begin with the known one that lies nearest. */
export function takeNearest(
	{ width, height }: Level,
	{ targets, likes, isKnown }: Matches,
): void {
	const nearest = Int32Array.from(isKnown, (known, at) => (known ? at : -1));
	let edge = [...isKnown.keys()].filter((at) => isKnown[at]);
	while (edge.length) {
		const next: number[] = [];
		for (const at of edge) {
			const x = at % width;
			for (const to of [
				x > 0 ? at - 1 : -1,
				x < width - 1 ? at + 1 : -1,
				at - width,
				at < width * (height - 1) ? at + width : -1,
			]) {
				// Places outside the picture read as undefined, not -1, and are skipped here just
				// like those already reached.
				if (nearest[to] !== -1) continue;
				nearest[to] = nearest[at] as number;
				next.push(to);
			}
		}
		edge = next;
	}
	for (const at of targets) likes[at] = nearest[at] as number;
}

interface SearchOptions {
	/** How far away chance may lead. */
	farthest?: number | undefined;
	/** Only what differs less than this share takes the place of a like. */
	enough?: number;
	/** What was copied before has to fit better. */
	uses?: TimesCopied | undefined;
}

/**
 * Looks for better likes: next to those of the neighbours, since neighbours mostly come from
 * one place, and by chance, first far away, then ever nearer.
 */
export function improve(
	{ width, height, data }: Level,
	{ targets, likes, costs, isKnown }: Matches,
	rounds: number,
	dice: Dice,
	{ farthest = Math.max(width, height), enough = 1, uses }: SearchOptions = {},
): void {
	for (let round = 0; round < rounds; round++) {
		// Every other round runs backwards, so that good likes spread up and left as well as down
		// and right.
		const step = round % 2 ? -1 : 1;
		let next = round % 2 ? targets.length - 1 : 0;
		for (let count = targets.length; count > 0; count--, next += step) {
			const at = targets[next] as number;
			let best = likes[at] as number;
			let cost = costs[at] as number;
			// Its own use is taken off while it chooses, or a patch would pay for its present
			// like; the choice is counted again below.
			uses?.count(best, -1);
			let price = uses?.priceOf(best) ?? 0;
			for (let way = 0; way < 2; way++) {
				const away = way ? step * width : step;
				const like = likes[at - away] as number;
				if (like < 0) continue;
				// Goes on where the neighbour copies from: if the patch at 500 is like 900, then
				// 901 is tried for 501.
				const candidate = like + away;
				if (candidate === best || !isKnown[candidate]) continue;
				const itsPrice = uses?.priceOf(candidate) ?? 0;
				// What the candidate may differ by and still win, prices included: with a cost of
				// 1000, prices of 200 and 100 and `enough` at 1, it is 1100. At 0 or less no
				// candidate can win.
				const least = (cost + price) * enough - itsPrice;
				if (least <= 0) continue;
				const found = difference(data, width, at, candidate, least);
				if (found < least) {
					cost = found;
					price = itsPrice;
					best = candidate;
				}
			}
			// The window lies around the best so far, not around the patch itself, and moves along
			// with it. From 12 it shrinks to 6, 3 and 1.
			for (let far = farthest; far >= 1; far >>= 1) {
				const y = Math.trunc(best / width);
				const x = best - y * width;
				const left = Math.max(x - far, patchReach);
				const top = Math.max(y - far, patchReach);
				const right = Math.min(x + far, width - patchReach - 1);
				const bottom = Math.min(y + far, height - patchReach - 1);
				const candidate =
					(top + dice.throw(bottom - top + 1)) * width +
					left +
					dice.throw(right - left + 1);
				if (!isKnown[candidate]) continue;
				const itsPrice = uses?.priceOf(candidate) ?? 0;
				const least = (cost + price) * enough - itsPrice;
				if (least <= 0) continue;
				const found = difference(data, width, at, candidate, least);
				if (found < least) {
					cost = found;
					price = itsPrice;
					best = candidate;
				}
			}
			uses?.count(best, 1);
			likes[at] = best;
			costs[at] = cost;
		}
	}
}

/** The likes of a picture of half the size, for this one. */
export function enlarge(
	{ level: { width: halfWidth, height: halfHeight }, matches: coarse }: Found,
	{ width, height }: Level,
	{ targets, likes, isKnown }: Matches,
	dice: Dice,
): void {
	for (const at of targets) {
		const y = Math.trunc(at / width);
		const x = at - y * width;
		const halfX = Math.min(
			Math.max(x >> 1, patchReach),
			halfWidth - patchReach - 1,
		);
		const halfY = Math.min(
			Math.max(y >> 1, patchReach),
			halfHeight - patchReach - 1,
		);
		const half = halfY * halfWidth + halfX;
		const from = coarse.likes[half] as number;
		let like = 0;
		if (from >= 0) {
			const fromY = Math.trunc(from / halfWidth);
			const fromX = from - fromY * halfWidth;
			// Only the way to the like is doubled, so neighbours stay neighbours: if 50 was like
			// 70, then 100 gets 140 and 101 gets 141.
			const likeX = x + (fromX - halfX) * 2;
			const likeY = y + (fromY - halfY) * 2;
			like =
				Math.min(Math.max(likeY, patchReach), height - patchReach - 1) * width +
				Math.min(Math.max(likeX, patchReach), width - patchReach - 1);
		}
		// Moved to this size, a like may touch the hole; then, as when there was none, chance
		// picks a known one.
		while (!isKnown[like]) like = dice.throw(isKnown.length);
		likes[at] = like;
	}
}
