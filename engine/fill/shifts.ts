import type { Beyond } from "./fillBeyond.ts";
import { reach } from "./patches.ts";
import type { Level } from "./raster.ts";

/** A piece of a picture that goes on beyond its left side: how far away it comes from. */
export interface Shift {
	x: number;
	y: number;
	isMirrored: boolean;
}

/** So many columns tell whether something fits to the picture's edge. */
const columns = 3;
const mostShifts = 40;
/** Each of them is tried at each missing place, which takes a phone so many tries in a second or two. */
const mostTried = 1_200_000;
/** Each part of the edge has a say in which pieces are tried. */
const parts = 10;
const shortestPart = 6;
/** Things stay as high as they are, or nearly so: by the height of the picture. */
const mostOff = 1 / 6;
/** What it costs a piece to come from higher or lower, or to end soon; above and below, from far. */
const offCost = 0.3;
const endingCost = 0.3;
const depthCost = 0.5;
/** Above and below, thin slices would be seen as lines: by what lies near. */
const thinnest = 0.5;
const thinCost = 10;

/** How well places of a picture fit to each other. */
export class Touch {
	readonly #level: Level;
	readonly #isKnown: Uint8Array;
	readonly #margin: number;

	constructor(level: Level, isKnown: Uint8Array, margin: number) {
		this.#level = level;
		this.#isKnown = isKnown;
		this.#margin = margin;
	}

	difference(one: number, other: number): number {
		const { data } = this.#level;
		let sum = 0;
		for (let part = 0; part < 4; part++) {
			const by =
				(data[one * 4 + part] as number) - (data[other * 4 + part] as number);
			sum += by * by;
		}
		return Math.sqrt(sum);
	}

	/** How much the picture's edge differs from what a piece has there; nothing when it ends before. */
	error(row: number, x: number, y: number): number | undefined {
		const { width, height, hole } = this.#level;
		const to = row + y;
		const column = this.#margin + x;
		if (to < 0 || to >= height || column + columns > width) return undefined;
		const edge = row * width + this.#margin;
		const like = to * width + column;
		let sum = 0;
		for (let step = 0; step < columns; step++) {
			if (hole[like + step]) return undefined;
			sum += this.difference(edge + step, like + step);
		}
		return sum / columns;
	}

	/** How much changes around a place from left to right. */
	changeAcross(at: number): number {
		const { width } = this.#level;
		let sum = 0;
		for (let row = at - width; row <= at + width; row += width)
			for (let step = -2; step <= 1; step++)
				sum += this.difference(row + step, row + step + 1);
		return sum / 12;
	}

	isPiece(row: number, x: number, y: number): boolean {
		const at = (row + y) * this.#level.width + this.#margin + x;
		return this.#isKnown[at] === 1;
	}
}

/** Finds the pieces that fit best to the edge of a picture, and its mirrored image. */
export function findShifts(
	{ height }: Level,
	touch: Touch,
	{ margin, gap, mirrored }: Beyond,
): Shift[] {
	const isBeside = mirrored !== undefined;
	const length = Math.max(shortestPart, Math.ceil(height / parts));
	const starts: number[] = [];
	for (let from = 0; from < height; from += length >> 1) starts.push(from);
	const found: { shift: Shift; start: number; cost: number }[] = [];
	const mostY = isBeside ? Math.ceil(height * mostOff) : height;
	const sums = new Float64Array(height + 1);
	const counts = new Int32Array(height + 1);
	const thin = (gap - margin) * thinnest;
	for (let x = reach + 2; x < gap - margin; x++)
		for (let y = -mostY; y <= mostY; y++) {
			for (let row = 0; row < height; row++) {
				const error = touch.isPiece(row, x, y)
					? touch.error(row, x, y)
					: undefined;
				sums[row + 1] = (sums[row] as number) + (error ?? 0);
				counts[row + 1] =
					(counts[row] as number) + (error === undefined ? 0 : 1);
			}
			const more = isBeside
				? Math.abs(y) * offCost + Math.max(0, margin - x) * endingCost
				: x * depthCost + Math.max(0, thin - x) * thinCost;
			for (const start of starts) {
				const end = Math.min(height, start + length);
				const count = (counts[end] as number) - (counts[start] as number);
				if (count < (end - start) * 0.7) continue;
				const sum = (sums[end] as number) - (sums[start] as number);
				const shift = { x, y, isMirrored: false };
				found.push({ shift, start, cost: sum / count + more });
			}
		}
	found.sort((a, b) => a.cost - b.cost);

	const shifts: Shift[] = [];
	const take = (shift: Shift) => {
		const isTaken = shifts.some(
			({ x, y }) => Math.abs(x - shift.x) < 2 && Math.abs(y - shift.y) < 2,
		);
		if (!isTaken) shifts.push(shift);
		return !isTaken;
	};
	const taken = new Map<number, number>();
	for (const { shift, start } of found) {
		const count = taken.get(start) ?? 0;
		if (count >= Math.ceil(mostShifts / starts.length)) continue;
		taken.set(start, count + (take(shift) ? 1 : 0.5));
	}
	// Where one ends, it begins again, or another does: always the same would be a pattern.
	const first = [...shifts];
	for (const [index, shift] of first.entries())
		for (const step of isBeside ? [0] : [1, 3]) {
			const sum = { x: shift.x, y: shift.y };
			for (let next = index + step; sum.x < margin; next += step) {
				const another = first[next % first.length] as Shift;
				sum.x += another.x;
				if (!isBeside) sum.y += another.y;
				take({ ...sum, isMirrored: false });
			}
		}
	const most = Math.max(mostShifts, mostTried / (margin * height));
	const step = Math.max(1, shifts.length / most);
	const tried: Shift[] = [];
	for (let index = 0; index < shifts.length; index += step)
		tried.push(shifts[Math.trunc(index)] as Shift);
	const x = mirrored && exactly(touch, height, mirrored);
	if (x) tried.unshift({ x, y: 0, isMirrored: true });
	return tried;
}

/** At small sizes the mirrored image stands between two columns: the better one. */
function exactly(touch: Touch, height: number, mirrored: number) {
	let best: number | undefined;
	let least = Number.POSITIVE_INFINITY;
	for (let x = Math.floor(mirrored) - 1; x <= mirrored + 2; x++) {
		let sum = 0;
		let count = 0;
		for (let row = 0; row < height; row++) {
			const error = touch.error(row, x, 0);
			if (error === undefined) continue;
			sum += error;
			count++;
		}
		if (count < height / 4 || sum / count >= least) continue;
		least = sum / count;
		best = x;
	}
	return best;
}
