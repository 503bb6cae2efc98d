import type { Colors } from "../../mask/colors.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";

/** What is remembered lies in a grid of so many places and shades to each side. */
const gridPlaces = 14;
const [lights, tints] = [22, 24];
/** So much of what was seen counts still in the next picture. */
const memoryShare = 0.9;
/** So much counts what a look has said, and not what was made of it: what stays so wins. */
const newLookShare = 0.25;
/** A model's answer counts at most so much for or against a place, and what is remembered so much. */
const mostSureness = { seen: 2, known: 4 };
/** Both together are surer than each alone. */
const clearnessGain = 1.5;
/** What was seen in fewer places than this, in all pictures together, is hardly known. */
const fewestPlaces = 2;
/** Nothing is known for sure. */
const leastDoubt = 0.02;

/**
 * Remembers which colours belonged to the subject, and which to what is behind it, near each place of the
 * last pictures. Where a model overlooks a part for a moment, or takes something else for one, its colours
 * tell: they are still where they were, or have only moved a little.
 */
export class ColorMemory {
	/** For each cell of the grid, how much of it was the subject, and how much was not. */
	#seen = new Float32Array();

	/** A mask that agrees with those before it; as large as the picture's colours. */
	settle(colors: Colors, mask: RoughMask): RoughMask {
		const { width, height } = colors;
		const shares = stretch(mask.shares, mask, colors);
		const cells = cellsOf(colors);
		const isKnown = this.#seen.length === 2 * cells.count;
		if (!isKnown) this.#seen = new Float32Array(2 * cells.count);
		const known = isKnown && this.#recall(cells);
		const settled = known
			? shares.map((share, at) => {
					const seen = limited(sureness(share), mostSureness.seen);
					return shareOf(clearnessGain * (seen + (known[at] as number)));
				})
			: shares;
		const agreed = settled.map(
			(share, at) => share + newLookShare * ((shares[at] as number) - share),
		);
		this.#remember(cells, agreed);
		return { width, height, shares: settled };
	}

	#remember({ first, near, steps }: Cells, shares: Float32Array): void {
		const seen = this.#seen;
		for (let at = 0; at < seen.length; at++)
			(seen[at] as number) *= memoryShare;
		for (let at = 0; at < shares.length; at++) {
			let cell = first[at] as number;
			for (let way = 0; way < ways; way++)
				if ((near[ways * at + way] as number) > 0.5)
					cell += steps[way] as number;
			const share = shares[at] as number;
			(seen[2 * cell] as number) += share;
			(seen[2 * cell + 1] as number) += 1 - share;
		}
	}

	/** For each place: how surely its colours belong to the subject, from below 0 to above it. */
	#recall({ first, near, steps }: Cells): Float32Array {
		const seen = this.#seen;
		const corners = 2 ** ways;
		const offsets = Int32Array.from({ length: corners }, (_, corner) =>
			steps.reduce((sum, step, way) => sum + ((corner >> way) & 1) * step, 0),
		);
		const weights = new Float32Array(corners);
		return Float32Array.from(first, (cell, at) => {
			weights[0] = 1;
			for (let way = 0, half = 1; way < ways; way++, half *= 2) {
				const second = near[ways * at + way] as number;
				for (let corner = 0; corner < half; corner++) {
					const weight = weights[corner] as number;
					weights[corner + half] = weight * second;
					weights[corner] = weight * (1 - second);
				}
			}
			let [belongs, doesNot] = [0, 0];
			for (let corner = 0; corner < corners; corner++) {
				const from = 2 * (cell + (offsets[corner] as number));
				const weight = weights[corner] as number;
				belongs += weight * (seen[from] as number);
				doesNot += weight * (seen[from + 1] as number);
			}
			const all = belongs + doesNot;
			if (!all) return 0;
			const sure = Math.log(
				(belongs + leastDoubt * all) / (doesNot + leastDoubt * all),
			);
			return (all / (all + fewestPlaces)) * limited(sure, mostSureness.known);
		});
	}
}

const limited = (value: number, most: number) =>
	Math.min(most, Math.max(-most, value));

/** Across, down, by light and by two tints. */
const ways = 5;

/** Where the places of a picture lie in the grid. */
interface Cells {
	count: number;
	/** How far two neighbours are from each other, each way. */
	steps: Int32Array;
	/** The first of the cells around each place. */
	first: Int32Array;
	/** How near it is to the second one, each way. */
	near: Float32Array;
}

function cellsOf({ width, height, red, green, blue }: Colors): Cells {
	const side = Math.max(width, height) / gridPlaces;
	const across = Math.max(2, Math.round(width / side));
	const down = Math.max(2, Math.round(height / side));
	const sizes = [across, down, lights, tints, tints];
	const steps = new Int32Array(ways);
	let count = 1;
	for (const [way, size] of sizes.entries()) {
		steps[way] = count;
		count *= size;
	}
	const first = new Int32Array(red.length);
	const near = new Float32Array(ways * red.length);
	const put = (at: number, way: number, share: number) => {
		const last = (sizes[way] as number) - 1;
		const value = Math.min(0.9999, Math.max(0, share)) * last;
		const whole = Math.floor(value);
		(first[at] as number) += whole * (steps[way] as number);
		near[ways * at + way] = value - whole;
	};
	for (let at = 0; at < red.length; at++) {
		const [r, b] = [red[at] as number, blue[at] as number];
		const light = 0.3 * r + 0.59 * (green[at] as number) + 0.11 * b;
		put(at, 0, ((at % width) + 0.5) / width);
		put(at, 1, (Math.floor(at / width) + 0.5) / height);
		put(at, 2, light);
		// Strong tints are rare.
		put(at, 3, 0.5 + 1.1 * (r - light));
		put(at, 4, 0.5 + 1.1 * (b - light));
	}
	return { count, steps, first, near };
}
