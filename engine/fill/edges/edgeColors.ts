import type { Level } from "../raster.ts";

/** So far to both sides an edge is compared with others. */
const acrossEdgePixels = 4;
/** So little counts how light colours are when they are compared. */
const sameInShade = 0.75;

/** The mean colours across a part of an edge. */
export function colorsAcross(
	{ width, height, data, hole }: Level,
	xs: number[],
	ys: number[],
	from: number,
	to: number,
): Float32Array {
	const colors = new Float32Array((2 * acrossEdgePixels + 1) * 3);
	for (let aside = -acrossEdgePixels; aside <= acrossEdgePixels; aside++) {
		const row = (aside + acrossEdgePixels) * 3;
		let count = 0;
		const last = Math.min(xs.length - 1, to);
		for (let at = Math.max(from, 1); at < last; at++) {
			const alongX = (xs[at - 1] as number) - (xs[at + 1] as number);
			const alongY = (ys[at - 1] as number) - (ys[at + 1] as number);
			const away = aside / Math.hypot(alongX, alongY);
			const x = Math.round((xs[at] as number) - alongY * away);
			const y = Math.round((ys[at] as number) + alongX * away);
			const pixel = y * width + x;
			if (x < 0 || y < 0 || x >= width || y >= height || hole[pixel]) continue;
			for (let part = 0; part < 3; part++)
				(colors[row + part] as number) += data[pixel * 4 + part] as number;
			count++;
		}
		for (let part = 0; part < 3; part++)
			(colors[row + part] as number) /= count || 1;
	}
	return colors;
}

/** How much the colours across two places of an edge differ, by how much they change there. */
export function unlikeness(one: Float32Array, other: Float32Array): number {
	let difference = 0;
	let change = 0;
	for (let aside = 0; aside <= 2 * acrossEdgePixels; aside++) {
		const at = aside * 3;
		let grey = 0;
		let sum = 0;
		for (let part = 0; part < 3; part++) {
			const apart = (one[at + part] as number) - (other[at + part] as number);
			grey += apart / 3;
			sum += apart ** 2;
		}
		// What is lit less on one side is the same thing all the same.
		difference += sum - 3 * grey ** 2 * sameInShade;
	}
	for (const colors of [one, other])
		for (let part = 0; part < 3; part++) {
			let [sum, squares] = [0, 0];
			for (let at = part; at < colors.length; at += 3) {
				sum += colors[at] as number;
				squares += (colors[at] as number) ** 2;
			}
			change += (squares - sum ** 2 / (2 * acrossEdgePixels + 1)) / 2;
		}
	return difference / (change + 100 * (2 * acrossEdgePixels + 1));
}

/** The same colours as seen from the other side of the hole. */
export const turned = (colors: Float32Array) =>
	colors.map(
		(_, at) =>
			colors[
				(2 * acrossEdgePixels - Math.trunc(at / 3)) * 3 + (at % 3)
			] as number,
	);
