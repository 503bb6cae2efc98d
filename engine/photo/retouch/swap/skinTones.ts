import { boxBlur } from "../../../mask/boxBlur.ts";
import type { Size } from "../../../render/placement.ts";

/** Colours of cells as eyes see them (see `labOf`). */
export type Tones = readonly [
	light: Float32Array,
	red: Float32Array,
	yellow: Float32Array,
];

/** Light on a face is told by what is seen this far around, in parts of the width. */
const distances = [0.3, 0.14, 0.07];
/** Nearer skin counts fully where so much of the surroundings is skin. */
const enough = 0.3;

/** The colours of a face without its detail: how its skin is lit, wherever it is. */
export const skinTones = (
	tones: Tones,
	skin: Float32Array,
	size: Size,
): Tones =>
	tones.map((values) => lightOn(values, skin, size)) as [
		...[Float32Array, Float32Array, Float32Array],
	];

/** Some values without their detail, as they are on the skin around. */
function lightOn(
	values: Float32Array,
	skin: Float32Array,
	{ width, height }: Size,
): Float32Array {
	const known = values.map((value, at) => value * (skin[at] as number));
	const sum = (of: Float32Array) => of.reduce((a, b) => a + b, 0);
	let result = new Float32Array(values.length).fill(
		sum(known) / (sum(skin) || 1),
	);
	for (const distance of distances) {
		const radius = Math.round((distance * width) / 2);
		const [near, seen] = [known, skin].map((of) =>
			boxBlur(boxBlur(of, width, height, radius), width, height, radius),
		) as [Float32Array, Float32Array];
		result = result.map((wide, at) => {
			const share = seen[at] as number;
			if (share < 1e-3) return wide;
			const own = (near[at] as number) / share;
			return wide + (own - wide) * Math.min(1, share / enough);
		});
	}
	return result;
}
