import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";

interface Edge {
	/** What a photo shows, and what lies behind its subject. */
	colors: Colors;
	outside: Colors;
	/** How much of each place is the subject. */
	shares: Float32Array;
	/** How surely the colour of each place is the subject's own; and whether it lies beyond the very edge. */
	own: Float32Array;
	inner: Float32Array;
}

/** Each place looks in so many directions; its neighbours look in others. */
const directions = 8;
const turns = 4;
/** So far away, in places. */
const stepPlaces = [2, 4, 7, 11, 16, 23, 32];

/** Colours are the mean of what is found so far around. */
const agreementPlaces = 2;

/*
 * What speaks against a colour, beside what it leaves unexplained (the square of that
 * difference). Tried with short dark hair before dark blue cloth, blond hair before it, and a
 * wall whose colour runs into a shirt.
 */
/** All of the place would be what lies behind, where the mask says that none is. */
const costOfBehind = 0.03;
/** The colour comes from where light from behind may have changed it … */
const costOfDoubt = 0.015;
/** … or from the very edge, which a mask often draws too far outside. */
const costOfEdge = 0.06;
/** It comes from the farthest place. */
const costOfWay = 0.01;

/**
 * The subject's own colour at its edge: of those that it has around, the one that explains best
 * what is seen there, with as little as possible of what lies behind. So hair takes its
 * colour from hair, though the face may be nearer. `inside` is changed, where that is needed.
 */
export function matchColors(inside: Colors, edge: Edge): void {
	const { colors, outside, shares, own, inner } = edge;
	const { width, height, red, green, blue } = colors;
	const farthest = stepPlaces.at(-1) as number;
	const doubtOf = (at: number) =>
		costOfDoubt * (1 - (own[at] as number)) +
		costOfEdge * (1 - (inner[at] as number));
	const chosen = new Int32Array(shares.length).fill(-1);
	for (let at = 0; at < chosen.length; at++) {
		const share = shares[at] as number;
		if (share < 0.05 || own[at] === 1) continue;
		const [x, y] = [at % width, Math.floor(at / width)];
		const behindR = outside.red[at] as number;
		const behindG = outside.green[at] as number;
		const behindB = outside.blue[at] as number;
		const r = (red[at] as number) - behindR;
		const g = (green[at] as number) - behindG;
		const b = (blue[at] as number) - behindB;
		let least = Number.POSITIVE_INFINITY;
		const consider = (from: number, way: number) => {
			const wayR = (red[from] as number) - behindR;
			const wayG = (green[from] as number) - behindG;
			const wayB = (blue[from] as number) - behindB;
			const length = wayR * wayR + wayG * wayG + wayB * wayB + 1e-4;
			const part = Math.min(
				share,
				Math.max(0, (r * wayR + g * wayG + b * wayB) / length),
			);
			const cost =
				(r - part * wayR) ** 2 +
				(g - part * wayG) ** 2 +
				(b - part * wayB) ** 2 +
				costOfBehind * (share - part) ** 2 +
				doubtOf(from) +
				costOfWay * (way / farthest);
			if (cost >= least) return;
			least = cost;
			chosen[at] = from;
		};
		if (share > 0.95) consider(at, 0);
		for (let way = 0; way < directions; way++) {
			const turn = way + ((x + 2 * y) % turns) / turns;
			const angle = (turn / directions) * 2 * Math.PI;
			const [across, down] = [Math.cos(angle), Math.sin(angle)];
			for (const step of stepPlaces) {
				const toX = Math.round(x + step * across);
				const toY = Math.round(y + step * down);
				if (toX < 0 || toY < 0 || toX >= width || toY >= height) break;
				const to = toY * width + toX;
				if ((shares[to] as number) > 0.95) consider(to, step);
			}
		}
	}
	// Neighbours that decide otherwise would leave spots.
	const found = Float32Array.from(chosen, (from) => Number(from >= 0));
	const count = boxBlur(found, width, height, agreementPlaces);
	for (const name of ["red", "green", "blue"] as const) {
		const picked = found.map((is, at) =>
			is ? (colors[name][chosen[at] as number] as number) : 0,
		);
		const sums = boxBlur(picked, width, height, agreementPlaces);
		for (const [at, is] of found.entries())
			if (is) inside[name][at] = (sums[at] as number) / (count[at] as number);
	}
}
