import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Size } from "../../../render/placement.ts";

/** Colours of cells as eyes see them (see `labOf`). */
export type Tones = readonly [
	light: Float32Array,
	red: Float32Array,
	yellow: Float32Array,
];

/** Light on a face is told by what is seen this far around, in parts of the width. */
export const farLight = [0.7, 0.4];
export const nearLight = [0.4, 0.2, 0.12];
/** Nearer skin counts fully where so much of the surroundings is skin. */
const enough = 0.3;

/** The colours of a face without its detail: how its skin is lit, wherever it is. */
export function skinTones(
	tones: Tones,
	skin: Float32Array,
	{ width, height }: Size,
	distances: readonly number[],
): Tones {
	const sum = (of: Float32Array) => of.reduce((a, b) => a + b, 0);
	const all = sum(skin) || 1;
	const known = tones.map((values) =>
		values.map((value, at) => value * (skin[at] as number)),
	);
	const result = known.map((values) =>
		new Float32Array(values.length).fill(sum(values) / all),
	);
	for (const distance of distances) {
		const radius = Math.round((distance * width) / 2);
		const around = (of: Float32Array) =>
			boxBlur(boxBlur(of, width, height, radius), width, height, radius);
		const seen = around(skin);
		for (const [axis, values] of known.entries()) {
			const near = around(values);
			const light = result[axis] as Float32Array;
			for (const [at, share] of seen.entries()) {
				if (share < 1e-3) continue;
				const wide = light[at] as number;
				const own = (near[at] as number) / share;
				light[at] = wide + (own - wide) * Math.min(1, share / enough);
			}
		}
	}
	return result as [...[Float32Array, Float32Array, Float32Array]];
}
