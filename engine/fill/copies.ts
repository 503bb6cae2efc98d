import { boxBlur } from "../mask/boxBlur.ts";
import type { Level } from "./raster.ts";

/** Copies are counted for parts of this side. */
const side = 4;
/** What stands out is seen by how much it differs from all within this reach. */
const around = 6;
const copyCost = 2;

/** Counts how often each part of a picture is copied: what stands out is soon seen as a pattern. */
export class Copies {
	readonly #width: number;
	readonly #across: number;
	readonly #counts: Float32Array;
	/** How much each place stands out. */
	readonly #standsOut: Float32Array;

	constructor({ width, height, data, hole }: Level) {
		this.#width = width;
		this.#across = Math.ceil(width / side);
		this.#counts = new Float32Array(this.#across * Math.ceil(height / side));
		const light = Float32Array.from(
			hole,
			(_, at) =>
				((data[at * 4] as number) +
					(data[at * 4 + 1] as number) * 2 +
					(data[at * 4 + 2] as number)) /
				4,
		);
		const mean = boxBlur(light, width, height, around);
		const apart = light.map((value, at) =>
			Math.abs(value - (mean[at] as number)),
		);
		this.#standsOut = boxBlur(apart, width, height, 2);
	}

	count(cells: number, sourceOf: (cell: number) => number): void {
		this.#counts.fill(0);
		for (let cell = 0; cell < cells; cell++) {
			const source = sourceOf(cell);
			if (source >= 0)
				(this.#counts[this.#partOf(source)] as number) += side ** -2;
		}
	}

	/** What it costs to show a place once more, where `own` of its copies are this one. The picture itself shows it, too. */
	price(source: number, own: number): number {
		if (source < 0) return 0;
		const others = (this.#counts[this.#partOf(source)] as number) - own;
		return (
			copyCost * (1 + Math.max(0, others)) * (this.#standsOut[source] as number)
		);
	}

	#partOf(source: number): number {
		const row = Math.trunc(source / this.#width);
		const column = source - row * this.#width;
		return Math.trunc(row / side) * this.#across + Math.trunc(column / side);
	}
}
