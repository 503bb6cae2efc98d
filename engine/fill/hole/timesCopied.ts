import { boxBlur } from "../../mask/boxBlur.ts";
import type { Level } from "../raster.ts";
import { type Matches, patchReach } from "./matches.ts";

/** Copies are counted in squares of so many pixels: nobody sees whether one lies a pixel aside. */
const squarePixels = 4;
/** How much dearer a place gets each time that it is copied again, by how much goes on there. */
const copyPrice = 0.5;
/** It gets no dearer than after so many times. */
const mostTimes = 3;

/**
 * Counts how often each place around a hole has been copied into it. People know a tuft or a pebble
 * again when they see it twice, so what was copied before has to fit better than anything else.
 */
export class TimesCopied {
	readonly #prices: Float32Array;
	readonly #squares: Int32Array;
	readonly #counts: Int32Array;
	/** When the surroundings are smaller than the hole, there is no other way than to copy them again. */
	readonly #fair: number;

	constructor(level: Level, { targets, likes, known }: Matches) {
		const { width, height } = level;
		this.#prices = detailOf(level).map(
			(detail) => copyPrice * (2 * patchReach + 1) ** 2 * detail,
		);
		const columns = Math.ceil(width / squarePixels);
		this.#squares = Int32Array.from(
			likes,
			(_, at) =>
				Math.floor(at / width / squarePixels) * columns +
				Math.floor((at % width) / squarePixels),
		);
		this.#counts = new Int32Array(columns * Math.ceil(height / squarePixels));
		this.#fair = squarePixels ** 2 * Math.max(1, targets.length / known);
		for (const at of targets) this.count(likes[at] as number, 1);
	}

	count(like: number, times: number): void {
		(this.#counts[this.#squares[like] as number] as number) += times;
	}

	/** How much worse than others a place is for having been copied. */
	priceOf(like: number): number {
		const times = this.#counts[this.#squares[like] as number] as number;
		if (times <= this.#fair) return 0;
		const more = Math.min(times / this.#fair - 1, mostTimes);
		return more * (this.#prices[like] as number);
	}
}

/** How much neighbours differ around each pixel: as much as two places of the same ground do. */
function detailOf({ width, height, data }: Level): Float32Array {
	const changes = new Float32Array(width * height);
	for (let at = 0; at < changes.length - width; at++)
		for (let part = at * 4; part < at * 4 + 3; part++) {
			const own = data[part] as number;
			const right = own - (data[part + 4] as number);
			const below = own - (data[part + width * 4] as number);
			(changes[at] as number) += (right * right + below * below) / 2;
		}
	return boxBlur(changes, width, height, patchReach);
}
