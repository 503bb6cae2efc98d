import { solve } from "./equations.ts";
import type { Raster } from "./raster.ts";

/** Light is told by about so many places. */
const samples = 1500;
/** It is the same everywhere, then it changes, and at last it changes here more than there. */
const termsByRound = [1, 3, 3, 6, 6, 6, 6];
/** Things are no light: they differ from it by more than this, or than most places do. */
const leastApart = 3;
/** Where most places differ by more, what changes there are things. */
const mostApart = 30;
/** What is told by few places changes little. */
const calm = 0.002;
/** Light that changes goes on to do so, ever less: by so much of what lies near as at its edge. */
const lasting = 0.6;

/** What light is made up of, at a place along a side and behind it. */
const shapeAt = (along: number, behind: number) =>
	Float64Array.of(
		1,
		behind,
		along,
		along * behind,
		along * along,
		behind * behind,
	);

/** The light in one colour: how much there is of each term. */
interface Light {
	shares: Float64Array;
	/** So far most places are from it. */
	apart: number;
}

/**
 * The light that changes slowly over what lies behind a picture's column `from`, as in a sky that
 * grows darker. Pieces fit anywhere without it; then what they fill gets its own.
 */
export class SlowLight {
	readonly #picture: Raster;
	readonly #from: number;
	/** For each colour. */
	readonly #lights: readonly Float64Array[];

	/** Nothing is learnt from where `hole` isn't 0. */
	constructor(picture: Raster, hole: Uint8Array, from: number) {
		this.#picture = picture;
		this.#from = from;
		const { width, height, data } = picture;
		const depth = width - from;
		const step = Math.max(1, Math.floor(Math.sqrt((depth * height) / samples)));
		const places: number[] = [];
		const shapes: Float64Array[] = [];
		for (let y = step >> 1; y < height; y += step)
			for (let x = from + (step >> 1); x < width; x += step) {
				const at = y * width + x;
				if (hole[at]) continue;
				places.push(at * 4);
				shapes.push(shapeAt((2 * y) / height - 1, (x - from) / depth));
			}
		const lights = [0, 1, 2].map((part) =>
			lightOf(
				shapes,
				places.map((at) => data[at + part] as number),
			),
		);
		const apart = Math.max(...lights.map(({ apart }) => apart));
		const certainty = 1 / (1 + (apart / mostApart) ** 4);
		this.#lights = lights.map(({ shares }) =>
			shares.map((share) => share * certainty),
		);
	}

	/** Takes it from all that is there. */
	take(): void {
		const { width } = this.#picture;
		const depth = width - this.#from;
		const behind = Float64Array.from(
			{ length: depth },
			(_, column) => column / depth,
		);
		this.#add(this.#from, behind, -1);
	}

	/** Lets it go on over what is new. */
	giveOn(): void {
		const depth = this.#picture.width - this.#from;
		const before = Float64Array.from(
			{ length: this.#from },
			(_, column) =>
				lasting * Math.expm1((column - this.#from) / depth / lasting),
		);
		this.#add(0, before, 1);
	}

	#add(start: number, columns: Float64Array, sign: number): void {
		const { width, height, data } = this.#picture;
		for (const [part, shares] of this.#lights.entries()) {
			const [
				,
				behind = 0,
				along = 0,
				both = 0,
				alongTwice = 0,
				behindTwice = 0,
			] = shares;
			for (let y = 0; y < height; y++) {
				const place = (2 * y) / height - 1;
				const own = along * place + alongTwice * place * place;
				const slope = behind + both * place;
				const first = (y * width + start) * 4 + part;
				for (let column = 0; column < columns.length; column++) {
					const away = columns[column] as number;
					const bend = away > 0 ? behindTwice * away * away : 0;
					// Rounded always alike, soft light would have steps.
					const rounding = ((column * 7 + y * 13) % 16) / 16 - 0.47;
					(data[first + column * 4] as number) +=
						sign * (own + slope * away + bend) + rounding;
				}
			}
		}
	}
}

/** What makes up most of the values; those that are far off have no say. */
function lightOf(
	shapes: readonly Float64Array[],
	values: readonly number[],
): Light {
	const shares = new Float64Array(6);
	let trust = values.map(() => 1);
	let apart = leastApart;
	for (const terms of termsByRound) {
		const equations = Array.from(
			{ length: terms },
			() => new Float64Array(terms + 1),
		);
		for (let index = 0; index < shapes.length; index++) {
			const shape = shapes[index] as Float64Array;
			for (let row = 0; row < terms; row++) {
				const sums = equations[row] as Float64Array;
				const weight = (trust[index] as number) * (shape[row] as number);
				for (let column = 0; column < terms; column++)
					(sums[column] as number) += weight * (shape[column] as number);
				(sums[terms] as number) += weight * (values[index] as number);
			}
		}
		for (const [term, sums] of equations.entries())
			(sums[term] as number) += term ? calm * shapes.length : 1e-6;
		shares.set(solve(equations));
		const errors = Float64Array.from(shapes, (shape, index) => {
			let error = values[index] as number;
			for (let term = 0; term < terms; term++)
				error -= (shape[term] as number) * (shares[term] as number);
			return Math.abs(error);
		});
		const middle = errors.toSorted()[errors.length >> 1] ?? 0;
		apart = Math.max(leastApart, 2 * middle);
		trust = Array.from(errors, (by) => (1 + (by / apart) ** 2) ** -2);
	}
	return { shares, apart };
}
