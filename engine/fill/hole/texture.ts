import type { Level } from "../raster.ts";
import { type Found, patchReach } from "./matches.ts";

/** So far around a pixel its texture is looked at. */
const texturePixels = 4;

/**
 * Writes into the fourth byte of each pixel how much goes on around it, and gives what was
 * there. Smaller sizes then still tell grass from gravel of the same colour.
 */
export function noteTexture({
	width,
	height,
	data,
	hole,
}: Level): Uint8ClampedArray {
	const opacity = new Uint8ClampedArray(hole.length);
	const changes = new Float32Array(hole.length);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			opacity[at] = data[at * 4 + 3] as number;
			const right = x < width - 1 && !hole[at + 1] ? at + 1 : at;
			const below = y < height - 1 && !hole[at + width] ? at + width : at;
			if (hole[at]) continue;
			let sum = 0;
			for (let part = 0; part < 3; part++) {
				const own = data[at * 4 + part] as number;
				sum +=
					Math.abs(own - (data[right * 4 + part] as number)) +
					Math.abs(own - (data[below * 4 + part] as number));
			}
			changes[at] = sum;
		}
	const rows = around(changes, hole, width, 1);
	const all = around(rows, hole, width, width);
	for (let at = 0; at < hole.length; at++) data[at * 4 + 3] = all[at] as number;
	return opacity;
}
/** The mean of each value and those beside it, without those in the hole. */
function around(
	values: Float32Array,
	hole: Uint8Array,
	width: number,
	step: number,
): Float32Array {
	const means = new Float32Array(values.length);
	for (let at = 0; at < values.length; at++) {
		let sum = 0;
		let count = 0;
		for (let away = -texturePixels; away <= texturePixels; away++) {
			const other = at + away * step;
			if (other < 0 || other >= values.length || hole[other]) continue;
			if (step === 1 && Math.trunc(other / width) !== Math.trunc(at / width))
				continue;
			sum += values[other] as number;
			count++;
		}
		means[at] = count ? sum / count : 0;
	}
	return means;
}

/** Puts the opacity back, also into the hole, from where its colours came. */
export function forgetTexture(
	{ level: { width, height, data, missing }, matches: { likes } }: Found,
	opacity: Uint8ClampedArray,
): void {
	for (const at of missing) {
		const x = at % width;
		const y = Math.trunc(at / width);
		const middle =
			Math.min(Math.max(y, patchReach), height - patchReach - 1) * width +
			Math.min(Math.max(x, patchReach), width - patchReach - 1);
		opacity[at] = opacity[(likes[middle] as number) + at - middle] as number;
	}
	for (let at = 0; at < opacity.length; at++)
		data[at * 4 + 3] = opacity[at] as number;
}
