import { cheapestCut } from "./cheapestCut.ts";
import { Copies } from "./copies.ts";
import type { Beyond } from "./fillBeyond.ts";
import { type Matches, reach } from "./patches.ts";
import { rarityOf } from "./rarity.ts";
import type { Level } from "./raster.ts";
import { findShifts, type Shift, Touch } from "./shifts.ts";

/** What a place costs that a piece doesn't reach, and a seam beside one. */
const impossible = 5000;
const unknown = 400;
/** How much it counts that a piece fits to the picture's edge. */
const fitting = 30;
/** Light that is off by less flows away unseen. */
const unseen = 80;
/** Above and below, only this part of what lies near tells what is usual there. */
const atEdge = 0.3;
/** What it costs to come from higher or lower; above and below, from far away. */
const offCost = 0.15;
const depthCost = 3;
/** What is mirrored is seen, most of all where something is slanted. */
const mirrorCost = 40;
const slantCost = 3;

/**
 * Lets a picture go on with large pieces of itself, next to each other where their seams are
 * seen least.
 */
export function layOut(
	level: Level,
	{ likes, targets, isKnown }: Matches,
	beyond: Beyond,
): void {
	const { width, height } = level;
	const { margin } = beyond;
	const touch = new Touch(level, isKnown, margin);
	const shifts = findShifts(level, touch, beyond);
	if (!shifts.length) return;
	const cells = margin * height;
	/** Where a place gets its colour from; less than 0 where nothing is known. */
	const sourceOf = (x: number, y: number, shift: Shift) => {
		const column = x + shift.x;
		// Above and below a picture, what leaves it on one side comes back on the other.
		const row = beyond.mirrored
			? y + shift.y
			: (((y + shift.y) % height) + height) % height;
		if (column >= width || row < 0 || row >= height) return -1;
		// Patches don't reach the picture's edge: what lies beside them is seen there once more.
		const beside = row <= reach ? 1 : row >= height - reach - 1 ? -1 : 0;
		const at = (row + beside * (reach + 1)) * width + column;
		return isKnown[at] ? at : -1;
	};
	const sources = shifts.map((shift) =>
		Int32Array.from({ length: cells }, (_, cell) =>
			sourceOf(cell % margin, Math.trunc(cell / margin), shift),
		),
	);
	const prices = pricesOf(level, touch, shifts, sources, beyond);
	const choice = choose(
		margin,
		sources,
		prices,
		(one, other) =>
			one === other
				? 0
				: one < 0 || other < 0
					? unknown
					: touch.difference(one, other),
		beyond.mirrored ? undefined : new Copies(level),
	);
	for (const at of targets) {
		const x = at % width;
		const y = Math.trunc(at / width);
		const cell = y * margin + Math.min(x, margin - 1);
		likes[at] = sourceOf(x, y, shifts[choice[cell] as number] as Shift);
	}
	// Where no piece reaches, the nearest goes on.
	let isMissing = true;
	for (let round = 0; isMissing && round < margin + height; round++) {
		isMissing = false;
		for (const at of targets) {
			if ((likes[at] as number) >= 0) continue;
			isMissing = true;
			const ways = [at - 1, at + 1, at - width, at + width];
			likes[at] = Math.max(...ways.map((way) => likes[way] ?? -1));
		}
	}
}

/** What each shift costs at each place, by itself. */
function pricesOf(
	level: Level,
	touch: Touch,
	shifts: readonly Shift[],
	sources: readonly Int32Array[],
	{ margin, gap, mirrored }: Beyond,
): Float32Array[] {
	const usual = mirrored ? level.width : margin + (gap - margin) * atEdge;
	const rarity = rarityOf(level, [margin, usual]);
	return shifts.map(({ x, y, isMirrored }, index) =>
		Float32Array.from(sources[index] as Int32Array, (at, cell) => {
			if (at < 0) return impossible;
			const column = cell % margin;
			let price = rarity[at] as number;
			if (isMirrored) price += mirrorCost + slantCost * touch.changeAcross(at);
			else if (mirrored) price += Math.abs(y) * offCost;
			else price += (column + x - margin) * depthCost;
			if (column < margin - 1) return price;
			const error = touch.error(Math.trunc(cell / margin), x, y) ?? unknown;
			return price + (fitting * error ** 2) / (error + unseen);
		}),
	);
}

/**
 * Chooses one of several sources for each cell of a grid. Each is tried against all that was
 * chosen before, and takes the cells where that makes everything cheaper.
 */
function choose(
	width: number,
	sources: readonly Int32Array[],
	prices: readonly Float32Array[],
	difference: (one: number, other: number) => number,
	copies?: Copies,
): Uint16Array {
	const cells = (sources[0] as Int32Array).length;
	const priceOf = (choice: number, cell: number) =>
		(prices[choice] as Float32Array)[cell] as number;
	const seam = (one: number, other: number, cell: number, next: number) => {
		if (one === other) return 0;
		const from = sources[one] as Int32Array;
		const to = sources[other] as Int32Array;
		return (
			difference(from[cell] as number, to[cell] as number) +
			difference(from[next] as number, to[next] as number)
		);
	};
	const chosen = new Uint16Array(cells);
	for (let cell = 0; cell < cells; cell++)
		for (let choice = 1; choice < sources.length; choice++)
			if (priceOf(choice, cell) < priceOf(chosen[cell] as number, cell))
				chosen[cell] = choice;
	const sourceOf = (cell: number) =>
		(sources[chosen[cell] as number] as Int32Array)[cell] as number;
	copies?.count(cells, sourceOf);
	const own = new Float32Array(cells);
	const between = new Float32Array(cells * 4);
	const weigh = (tried: number, cell: number, next: number, way: number) => {
		const before = chosen[cell] as number;
		const nextBefore = chosen[next] as number;
		if (before === tried && nextBefore === tried) return;
		const asBefore = seam(before, nextBefore, cell, next);
		const ifNext = seam(before, tried, cell, next);
		const ifThis = seam(tried, nextBefore, cell, next);
		(own[cell] as number) += ifThis - asBefore;
		(own[next] as number) -= ifThis;
		between[cell * 4 + way] = Math.max(0, ifNext + ifThis - asBefore);
	};
	for (let turn = 0; turn < 2; turn++)
		for (let tried = 0; tried < sources.length; tried++) {
			own.fill(0);
			between.fill(0);
			for (let cell = 0; cell < cells; cell++) {
				const before = chosen[cell] as number;
				(own[cell] as number) += priceOf(tried, cell) - priceOf(before, cell);
				if (copies && tried !== before)
					(own[cell] as number) +=
						copies.price((sources[tried] as Int32Array)[cell] as number, 0) -
						copies.price(sourceOf(cell), 1);
				if (cell % width < width - 1) weigh(tried, cell, cell + 1, 1);
				if (cell + width < cells) weigh(tried, cell, cell + width, 3);
			}
			const isTaken = cheapestCut(width, own, between);
			if (!isTaken.includes(1)) continue;
			for (let cell = 0; cell < cells; cell++)
				if (isTaken[cell]) chosen[cell] = tried;
			copies?.count(cells, sourceOf);
		}
	return chosen;
}
