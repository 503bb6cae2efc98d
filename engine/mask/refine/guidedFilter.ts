import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";

/** Colours that differ by less than the root of this are one thing. */
export const smoothness = { still: 1e-3, moving: 1e-4 };
/** So far around each place of a still picture its colours tell the mask. */
export const stillRadius = 4;

/** How a value follows the colours around each place: red, green and blue times these, and the last one. */
export type LinearModel = [
	red: Float32Array,
	green: Float32Array,
	blue: Float32Array,
	rest: Float32Array,
];

/**
 * Lets a mask follow the edges of its picture (the guided filter of He, Sun and Tang): within
 * each window it is taken for a linear function of the colours. `smoothness`: differences of
 * colour below its root are no edges.
 */
export function guidedFilter(
	{ width, height, red, green, blue }: Colors,
	mask: Float32Array,
	radius: number,
	smoothness: number,
): LinearModel {
	const mean = (values: Float32Array) => boxBlur(values, width, height, radius);
	const product = (a: Float32Array, b: Float32Array) =>
		mean(a.map((value, at) => value * (b[at] as number)));
	const [r, g, b, m] = [mean(red), mean(green), mean(blue), mean(mask)];
	const [rr, rg, rb] = [
		product(red, red),
		product(red, green),
		product(red, blue),
	];
	const [gg, gb, bb] = [
		product(green, green),
		product(green, blue),
		product(blue, blue),
	];
	const [rm, gm, bm] = [
		product(red, mask),
		product(green, mask),
		product(blue, mask),
	];
	const model = [r, g, b, m].map(
		() => new Float32Array(mask.length),
	) as LinearModel;
	for (let at = 0; at < mask.length; at++) {
		const of = (values: Float32Array) => values[at] as number;
		const [ar, ag, ab, am] = [of(r), of(g), of(b), of(m)];
		// How colours vary together, and each of them with the mask.
		const crr = of(rr) - ar * ar + smoothness;
		const crg = of(rg) - ar * ag;
		const crb = of(rb) - ar * ab;
		const cgg = of(gg) - ag * ag + smoothness;
		const cgb = of(gb) - ag * ab;
		const cbb = of(bb) - ab * ab + smoothness;
		const [vr, vg, vb] = [of(rm) - ar * am, of(gm) - ag * am, of(bm) - ab * am];
		// Its inverse, by cofactors.
		const irr = cgg * cbb - cgb * cgb;
		const irg = cgb * crb - crg * cbb;
		const irb = crg * cgb - cgg * crb;
		const igg = crr * cbb - crb * crb;
		const igb = crb * crg - crr * cgb;
		const ibb = crr * cgg - crg * crg;
		const scale = 1 / (crr * irr + crg * irg + crb * irb);
		const kr = scale * (irr * vr + irg * vg + irb * vb);
		const kg = scale * (irg * vr + igg * vg + igb * vb);
		const kb = scale * (irb * vr + igb * vg + ibb * vb);
		model[0][at] = kr;
		model[1][at] = kg;
		model[2][at] = kb;
		model[3][at] = am - kr * ar - kg * ag - kb * ab;
	}
	return model.map(mean) as LinearModel;
}
