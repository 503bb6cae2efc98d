import { boxBlur } from "../../mask/boxBlur.ts";
import { readMask } from "../../mask/maskPicture.ts";
import { type Size, sizeWithin } from "../../render/placement.ts";
import type { Move } from "../../steady/cameraMove.ts";
import { pixelsAt } from "./pixelsAt.ts";

/** Finer pictures tell no more about where a thing is. */
const longestSide = 640;
/** So many places of it, and of what lies beside its edge, are compared. */
const mostPlaces = 1500;
/** So far beside its edge, by the picture's height, a thing still tells itself from its ground. */
const besideShare = 0.02;
const besideWeight = 0.1;
/** Colours that differ by more say no more than that something else is there. */
const mostDifferenceLevels = 100;
/** What lies further from there has to look better by so much, for each height of the picture. */
const dearWay = 150;
/** So fast a thing may change its look: turn, or come into other light. */
const adaptedShare = 0.06;
/** From picture to picture, of 255 levels. */
const mostLighter = 8;
/** So far beside it lies something else, by the picture's height. */
const besideThingShare = 0.08;
/** With less of it in the picture it has left. */
const leastShareInPicture = 0.2;

/** Where a thing is by now, and how much it differs there from its look. */
export interface Finding {
	move: Move;
	difference: number;
}

/** Finds a thing again in each picture of a film by its own look. */
export class ThingFollower {
	readonly #size: Size;
	/** Places in heights of the picture, from its middle, and how they looked. */
	readonly #x: Float32Array;
	readonly #y: Float32Array;
	readonly #look: Float32Array;
	readonly #weights: Float32Array;
	/** Of all places. */
	readonly #weight: number;
	/** How much lighter it has become, by red, green and blue. */
	readonly #light: [number, number, number] = [0, 0, 0];
	#now = new Uint8ClampedArray();

	constructor(picture: CanvasImageSource & Size, mask: OffscreenCanvas) {
		this.#size = sizeWithin(picture, longestSide);
		const { width, height } = this.#size;
		const { alpha } = readMask(mask, this.#size);
		const { places, weights } = placesOn(alpha, this.#size);
		this.#weights = weights;
		this.#weight = weights.reduce((sum, weight) => sum + weight, 0);
		this.#x = Float32Array.from(
			places,
			(at) => ((at % width) + 0.5 - width / 2) / height,
		);
		this.#y = Float32Array.from(
			places,
			(at) => (Math.floor(at / width) + 0.5 - height / 2) / height,
		);
		this.see(picture);
		this.#look = new Float32Array(places.length * 3);
		for (const [i, at] of places.entries())
			for (let part = 0; part < 3; part++)
				this.#look[i * 3 + part] = this.#now[at * 4 + part] as number;
	}

	/** From here on it is looked for in this picture. */
	see(picture: CanvasImageSource): void {
		this.#now = pixelsAt(this.#size, picture).data;
	}

	/** Where it looks most like itself, near one of these places. */
	findAmong(
		places: readonly (Move | undefined)[],
		farthest: number,
	): Finding | undefined {
		return places
			.flatMap((place) => (place && this.findNear(place, farthest)) ?? [])
			.toSorted((a, b) => a.difference - b.difference)[0];
	}

	/** Looks around a place; nothing when that lies outside of the picture. */
	findNear(expected: Move, farthest: number): Finding | undefined {
		const start = this.differenceAt(expected);
		if (start === undefined) return undefined;
		let best: Finding = { move: expected, difference: start };
		let cost = start;
		const step = 1 / this.#size.height;
		const look = (x: number, y: number) => {
			const move = { ...expected, x: expected.x + x, y: expected.y + y };
			const difference = this.differenceAt(move);
			if (difference === undefined) return false;
			const found = difference + dearWay * Math.hypot(x, y);
			if (found >= cost) return false;
			cost = found;
			best = { move, difference };
			return true;
		};
		let [middleX, middleY] = [0, 0];
		for (let stride = 4 * step; stride >= step / 2; stride /= 2) {
			const reach = stride === 4 * step ? Math.ceil(farthest / stride) : 1;
			const [fromX, fromY] = [middleX, middleY];
			for (let row = -reach; row <= reach; row++)
				for (let column = -reach; column <= reach; column++) {
					const [x, y] = [fromX + column * stride, fromY + row * stride];
					if (look(x, y)) [middleX, middleY] = [x, y];
				}
		}
		return best;
	}

	/** How much it differs from what lies around a place: what is the same everywhere tells nothing. */
	differenceAround({ x, y, ...move }: Move): number {
		const all = [-1, 0, 1].flatMap((row) =>
			[-1, 0, 1].flatMap((column) => {
				const place = {
					...move,
					x: x + column * besideThingShare,
					y: y + row * besideThingShare,
				};
				return row || column ? (this.differenceAt(place) ?? []) : [];
			}),
		);
		return all.sort((a, b) => a - b)[all.length >> 1] ?? 0;
	}

	/** How much the picture differs there from the thing; nothing where it would be outside. */
	differenceAt(move: Move): number | undefined {
		const [look, now, weights] = [this.#look, this.#now, this.#weights];
		const [red, green, blue] = this.#light;
		let [sum, inside] = [0, 0];
		for (let i = 0; i < weights.length; i++) {
			const at = this.#pixelOf(i, move);
			if (at < 0) continue;
			const difference =
				Math.abs((now[at] as number) - (look[i * 3] as number) - red) +
				Math.abs(
					(now[at + 1] as number) - (look[i * 3 + 1] as number) - green,
				) +
				Math.abs((now[at + 2] as number) - (look[i * 3 + 2] as number) - blue);
			const weight = weights[i] as number;
			sum += weight * Math.min(difference, mostDifferenceLevels);
			inside += weight;
		}
		return inside > leastShareInPicture * this.#weight
			? sum / inside
			: undefined;
	}

	/** It is there, and looks a little like this by now. */
	learn(move: Move): void {
		const [look, now, light] = [this.#look, this.#now, this.#light];
		for (const part of [0, 1, 2] as const) {
			const changes: number[] = [];
			for (let i = 0; i < this.#weights.length; i++) {
				const at = this.#pixelOf(i, move);
				if (at < 0) continue;
				const known = (look[i * 3 + part] as number) + light[part];
				const change = (now[at + part] as number) - known;
				changes.push(change);
				// What passes before it is not its own.
				if (Math.abs(change) < mostDifferenceLevels / 4)
					(look[i * 3 + part] as number) += adaptedShare * change;
			}
			const change = changes.sort((a, b) => a - b)[changes.length >> 1] ?? 0;
			light[part] += Math.max(-mostLighter, Math.min(mostLighter, change));
		}
	}

	/** Where the colours of one of its places are by now; -1 outside of the picture. */
	#pixelOf(i: number, { a, b, x, y }: Move): number {
		const { width, height } = this.#size;
		const fromX = this.#x[i] as number;
		const fromY = this.#y[i] as number;
		const toX = Math.floor((a * fromX - b * fromY + x) * height + width / 2);
		const toY = Math.floor((b * fromX + a * fromY + y) * height + height / 2);
		return toX < 0 || toY < 0 || toX >= width || toY >= height
			? -1
			: (toY * width + toX) * 4;
	}
}

/**
 * Places that the mask covers and a few beside, evenly chosen where there are many. Masks may be
 * wider than the thing: what lies at their edge weighs little.
 */
function placesOn(alpha: Uint8Array, { width, height }: Size) {
	const covers = Float32Array.from(alpha, (value) => (value ? 1 : 0));
	const radius = Math.ceil(besideShare * height);
	const near = boxBlur(covers, width, height, radius);
	const all = [...near.keys()].filter((at) => (near[at] as number) > 0.2);
	const every = Math.max(1, all.length / mostPlaces);
	const places = Array.from(
		{ length: Math.floor(all.length / every) },
		(_, i) => all[Math.floor(i * every)] as number,
	);
	const weights = Float32Array.from(
		places,
		(at) => (near[at] as number) ** 2 * (alpha[at] ? 1 : besideWeight),
	);
	return { places, weights };
}
