import type { Colors } from "../mask/colors.ts";
import type { RoughMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { shareOf, sureness } from "./withPeople.ts";

/** What is remembered lies in a grid of so many places and shades to each side. */
const places = 14;
const [lights, tints] = [22, 24];
/** So much of what was seen counts still in the next picture. */
const memory = 0.9;
/** So much counts what a look has said, and not what was made of it: what stays so wins. */
const newness = 0.25;
/** A model's answer counts at most so much for or against a place, and what is remembered so much. */
const most = { seen: 2, known: 4 };
/** Both together are surer than each alone. */
const clearness = 1.5;
/** What was seen in fewer places than this, in all pictures together, is hardly known. */
const leastSeen = 2;

interface Grid {
	across: number;
	down: number;
}

/**
 * Remembers which colours belonged to the subject, and which to what is behind it, near each place of the
 * last pictures. Where a model overlooks a part for a moment, or takes something else for one, its colours
 * tell: they are still where they were, or have only moved a little.
 */
export class ColorMemory {
	#subject = new Float32Array();
	#behind = new Float32Array();

	/** A mask that agrees with those before it; as large as the picture's colours. */
	settle(colors: Colors, mask: RoughMask): RoughMask {
		const { width, height } = colors;
		const shares = stretch(mask.shares, mask, colors);
		const cell = Math.max(width, height) / places;
		const across = Math.max(2, Math.round(width / cell));
		const down = Math.max(2, Math.round(height / cell));
		const grid = { across, down };
		const cells = across * down * lights * tints * tints;
		const isKnown = this.#subject.length === cells;
		const known = isKnown && this.#recall(colors, grid);
		if (!isKnown) {
			this.#subject = new Float32Array(cells);
			this.#behind = new Float32Array(cells);
		}
		const settled = known
			? shares.map((share, at) => {
					const seen = limited(sureness(share), most.seen);
					return shareOf(clearness * (seen + (known[at] as number)));
				})
			: shares;
		const agreed = settled.map(
			(share, at) => share + newness * ((shares[at] as number) - share),
		);
		this.#remember(colors, agreed, grid);
		return { width, height, shares: settled };
	}

	#remember(colors: Colors, shares: Float32Array, grid: Grid): void {
		const [subject, behind] = [this.#subject, this.#behind];
		for (let cell = 0; cell < subject.length; cell++) {
			(subject[cell] as number) *= memory;
			(behind[cell] as number) *= memory;
		}
		const place = placesIn(colors, grid);
		for (let at = 0; at < shares.length; at++) {
			place(at);
			let cell = 0;
			for (let way = 0; way < 5; way++)
				cell +=
					(steps[way] as number) *
					((first[way] as number) + ((near[way] as number) > 0.5 ? 1 : 0));
			const share = shares[at] as number;
			(subject[cell] as number) += share;
			(behind[cell] as number) += 1 - share;
		}
	}

	/** For each place: how surely its colours belong to the subject, from below 0 to above it. */
	#recall(colors: Colors, grid: Grid): Float32Array {
		const [subject, behind] = [this.#subject, this.#behind];
		const place = placesIn(colors, grid);
		const known = new Float32Array(colors.red.length);
		for (let at = 0; at < known.length; at++) {
			place(at);
			let [belongs, doesNot] = [0, 0];
			for (let corner = 0; corner < 32; corner++) {
				let [cell, weight] = [0, 1];
				for (let way = 0; way < 5; way++) {
					const isSecond = (corner >> way) & 1;
					const share = near[way] as number;
					weight *= isSecond ? share : 1 - share;
					cell += (steps[way] as number) * ((first[way] as number) + isSecond);
				}
				belongs += weight * (subject[cell] as number);
				doesNot += weight * (behind[cell] as number);
			}
			const all = belongs + doesNot;
			known[at] =
				(all / (all + leastSeen)) *
				limited(
					Math.log(
						(belongs + 0.02 * all + 1e-6) / (doesNot + 0.02 * all + 1e-6),
					),
					most.known,
				);
		}
		return known;
	}
}

const limited = (value: number, most: number) =>
	Math.min(most, Math.max(-most, value));

/** A place's cells in the grid: the first of two neighbours each way, and how near it is to the second. */
const steps = new Int32Array(5);
const first = new Int32Array(5);
const near = new Float32Array(5);

/** Finds the cells around a place: by where it lies, how light it is and what tint it has. */
function placesIn({ width, height, red, green, blue }: Colors, grid: Grid) {
	const sizes = [grid.across, grid.down, lights, tints, tints];
	let step = 1;
	for (const [way, size] of sizes.entries()) {
		steps[way] = step;
		step *= size;
	}
	const put = (way: number, share: number) => {
		const last = (sizes[way] as number) - 1;
		const value = Math.min(0.9999, Math.max(0, share)) * last;
		const whole = Math.floor(value);
		first[way] = whole;
		near[way] = value - whole;
	};
	return (at: number) => {
		const [r, g, b] = [
			red[at] as number,
			green[at] as number,
			blue[at] as number,
		];
		const light = 0.3 * r + 0.59 * g + 0.11 * b;
		put(0, ((at % width) + 0.5) / width);
		put(1, (Math.floor(at / width) + 0.5) / height);
		put(2, light);
		// Strong tints are rare.
		put(3, 0.5 + 1.1 * (r - light));
		put(4, 0.5 + 1.1 * (b - light));
	};
}
