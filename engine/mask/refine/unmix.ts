import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";

/** Ways in which a place looks for the subject and for what is behind it. */
const waysEach = 8;
/** … and in so many others its neighbours do. */
const neighbourTurns = 8;
/** So many times farther than the edge may lie a place looks. */
const farthestInDoubts = 4;
/** How much it counts what a model thinks of a place, beside its colour. */
const modelTrust = 0.1;
/** The first colour of each side is a guess: the others are preferred to it by so much. */
const firstColorPenalty = 0.03;

/**
 * At the edge of a subject, pixels are a mixture of it and of what is behind it. This tells by
 * their colours how much of each: of those that are sure on both sides, the two count that mix
 * to it best (after the shared sampling of Gastal and Oliveira). `shares` is what a model thinks,
 * and `doubt` how far its edge may lie from the real one, in pixels.
 */
export function unmix(
	colors: Colors,
	shares: Float32Array,
	doubt: number,
): Float32Array {
	const { width, height } = colors;
	const around = boxBlur(shares, width, height, doubt);
	const result = Float32Array.from(around, Math.round);
	const inside = new Palette(colors);
	const outside = new Palette(colors);
	const directions = directionsOf(farthestInDoubts * doubt);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			const model = around[at] as number;
			if (isSure(model)) continue;
			inside.clear();
			outside.clear();
			// Neighbours look in other directions, so that together they see all.
			for (
				let way = (x * 7 + y * 13) % neighbourTurns;
				way < waysEach * neighbourTurns;
				way += neighbourTurns
			) {
				const steps = directions[way] as Int8Array;
				for (let step = 0; step < steps.length; step += 2) {
					const toX = x + (steps[step] as number);
					const toY = y + (steps[step + 1] as number);
					if (toX < 0 || toY < 0 || toX >= width || toY >= height) break;
					const to = toY * width + toX;
					const share = around[to] as number;
					if (isSure(share)) {
						(share > 0.5 ? inside : outside).add(to);
						break;
					}
					if (step >= doubt) continue;
					inside.guess(to, shares[to] as number);
					outside.guess(to, 1 - (shares[to] as number));
				}
			}
			result[at] = shareAt(colors, at, inside, outside, model);
		}
	return result;
}

/** The steps across and down of all ways around a place. */
function directionsOf(reach: number): Int8Array[] {
	return Array.from({ length: waysEach * neighbourTurns }, (_, way) => {
		const angle = (way / (waysEach * neighbourTurns)) * 2 * Math.PI;
		const steps = new Int8Array(2 * Math.floor(reach / 2));
		for (let at = 0; at < steps.length; at += 2) {
			steps[at] = Math.round((at + 2) * Math.cos(angle));
			steps[at + 1] = Math.round((at + 2) * Math.sin(angle));
		}
		return steps;
	});
}

const isSure = (share: number) => share < 0.004 || share > 0.996;

/** Colours of one side, each of three numbers. */
class Palette {
	readonly parts = new Float32Array(3 * (waysEach + 1));
	/** Where the last one ends. */
	length = 3;
	#weight = 0;
	readonly #colors: Colors;

	constructor(colors: Colors) {
		this.#colors = colors;
	}

	clear(): void {
		this.parts.fill(0, 0, 3);
		this.length = 3;
		this.#weight = 1e-5;
	}

	add(at: number): void {
		const { red, green, blue } = this.#colors;
		this.parts[this.length++] = red[at] as number;
		this.parts[this.length++] = green[at] as number;
		this.parts[this.length++] = blue[at] as number;
	}

	/**
	 * The first one is the mean of what likely belongs there: straws and fingers are so thin that
	 * they are nowhere sure.
	 */
	guess(at: number, weight: number): void {
		const { red, green, blue } = this.#colors;
		const { parts } = this;
		this.#weight += weight;
		const part = weight / this.#weight;
		(parts[0] as number) += part * ((red[at] as number) - (parts[0] as number));
		(parts[1] as number) +=
			part * ((green[at] as number) - (parts[1] as number));
		(parts[2] as number) +=
			part * ((blue[at] as number) - (parts[2] as number));
	}
}

/** The share of the front in the colour at a place, by the two that mix to it best. */
function shareAt(
	{ red, green, blue }: Colors,
	at: number,
	{ parts: fronts, length: frontEnd }: Palette,
	{ parts: backs, length: backEnd }: Palette,
	model: number,
): number {
	let best = model;
	let least = Number.POSITIVE_INFINITY;
	for (let back = 0; back < backEnd; back += 3) {
		const backR = backs[back] as number;
		const backG = backs[back + 1] as number;
		const backB = backs[back + 2] as number;
		const r = (red[at] as number) - backR;
		const g = (green[at] as number) - backG;
		const b = (blue[at] as number) - backB;
		for (let front = 0; front < frontEnd; front += 3) {
			const wayR = (fronts[front] as number) - backR;
			const wayG = (fronts[front + 1] as number) - backG;
			const wayB = (fronts[front + 2] as number) - backB;
			const length = wayR * wayR + wayG * wayG + wayB * wayB + 1e-4;
			const along = (r * wayR + g * wayG + b * wayB) / length;
			const share = Math.min(1, Math.max(0, along));
			const cost =
				(r - share * wayR) ** 2 +
				(g - share * wayG) ** 2 +
				(b - share * wayB) ** 2 +
				modelTrust * (share - model) ** 2 +
				(front && back ? 0 : firstColorPenalty);
			if (cost >= least) continue;
			least = cost;
			best = share;
		}
	}
	return best;
}
