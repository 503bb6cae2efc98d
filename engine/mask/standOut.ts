import { type Size, sizeWithin } from "../render/placement.ts";
import { boxBlur } from "./boxBlur.ts";
import type { Colors } from "./colors.ts";
import { partsOf } from "./partsOf.ts";
import { stretch } from "./stretch.ts";

/** A sky changes so slowly that its colours are measured this small, so far around each place. */
const measured = 192;
const reach = 10;
/** No sky is so even that smaller differences (their root) would count. */
const leastSpread = 4e-4;
/** Less light than this share of what is usual around it comes from no sky. */
const dark = 0.5;
/** Colours that are so far from the others of a sky hardly count as its own. */
const rare = 3;
const turns = 3;
/** So many times farther than the colours around it usually are, a place is none of them. */
const [usual, clear] = [5, 8];
/** The edge of a thing is so wide, in pixels: there, it mixes with what is behind it. */
const edge = 2;
/** Parts of a thing may look like the sky: so narrow ones belong to it. */
const narrow = 8;

/**
 * How much of each place is a thing before the sky: a kite, a bird or a sail is unlike all that
 * the sky shows around it, while clouds are like each other. `sky` is where a model sees it.
 */
export function standOut(colors: Colors, sky: Float32Array): Float32Array {
	const { unlike, means } = unlikeness(colors, sky);
	const cores = largestAround(unlike, colors, edge);
	const parts = [colors.red, colors.green, colors.blue];
	const things = unlike.map((value, at) => {
		const core = cores[at] as number;
		const isThing = clearly(unlike[core] as number);
		if (!isThing) return 0;
		const [own, whole] = [at, core].map((place) =>
			parts.map(
				(part, color) =>
					(part[place] as number) - (means[color]?.[at] as number),
			),
		) as [number[], number[]];
		const dot = (a: number[], b: number[]) =>
			a.reduce((sum, each, color) => sum + each * (b[color] as number), 0);
		const mixed = dot(own, whole) / (dot(whole, whole) + 1e-6);
		const share = Math.min(1, Math.max(0, mixed));
		const rest = own.map((each, color) => each - share * (whole[color] ?? 0));
		// What is no mixture of the two is another part of the thing.
		const other = clearly(Math.sqrt(dot(rest, rest) / leastSpread));
		return isThing * Math.max(share, Math.min(other, clearly(value)));
	});
	return wholeThings(things, colors, sky);
}

const clearly = (unlike: number) =>
	Math.min(1, Math.max(0, (unlike - usual) / (clear - usual)));

/** Fills the gaps in what has nothing but sky around it. */
function wholeThings(
	things: Float32Array,
	{ width, height }: Size,
	sky: Float32Array,
): Float32Array {
	const whole = things.slice();
	for (const { places } of partsOf({ width, height, shares: things })) {
		if (places.some((at) => (sky[at] as number) < 0.5)) continue;
		const own = new Set(places);
		for (const at of places)
			for (const step of [1, width]) {
				let far = narrow;
				while (far > 1 && !own.has(at + far * step)) far--;
				for (let away = 1; away < far; away++) whole[at + away * step] = 1;
			}
	}
	return whole;
}

/** How far each colour is from those of the sky around it, by how much these differ themselves. */
function unlikeness(colors: Colors, sky: Float32Array) {
	const size = sizeWithin(colors, measured);
	const small = {
		...size,
		red: stretch(colors.red, colors, size),
		green: stretch(colors.green, colors, size),
		blue: stretch(colors.blue, colors, size),
	};
	const isSky = stretch(sky, colors, size).map((share) => +(share > 0.9));
	const light = usualLight(small, isSky);
	const isDark = darkness(small, light);
	const isBright = isSky.map((is, at) => (isDark[at] ? 0 : is));
	let spread = spreadOf(small, isBright);
	// What is in the sky must not count as its colours.
	for (let turn = 0; turn < turns; turn++) {
		const usualOnes = distances(small, spread).map(
			(value, at) =>
				(isBright[at] as number) * Math.min(1, (rare / value) ** 2),
		);
		spread = spreadOf(small, usualOnes);
	}
	const large = spread.map((part) => stretch(part, size, colors));
	const dark = darkness(colors, stretch(light, size, colors));
	const unlike = distances(colors, large).map((value, at) =>
		Math.max(value, dark[at] as number),
	);
	return { unlike, means: large.slice(0, 3) };
}

/** How light the sky is around each place: the lighter one is, the more it counts. */
function usualLight(colors: Colors, sky: Float32Array): Float32Array {
	const { width, height } = colors;
	const around = (values: Float32Array) =>
		boxBlur(values, width, height, 2 * reach);
	const light = lightOf(colors).map((value, at) => value * (sky[at] as number));
	const all = around(light);
	return around(light.map((value) => value * value)).map(
		(sum, at) => sum / ((all[at] as number) + 1e-4),
	);
}

const lightOf = ({ red, green, blue }: Colors) =>
	red.map((value, at) =>
		Math.max(value, green[at] as number, blue[at] as number),
	);

/** Branches may cover half of a sky, but no cloud is as dark: so unlike it they are for that. */
const darkness = (colors: Colors, usualLights: Float32Array) =>
	lightOf(colors).map((value, at) => {
		const missing = dark - value / ((usualLights[at] as number) + 1e-4);
		return missing > 0 ? usual + ((clear - usual) * missing) / 0.1 : 0;
	});

/** The mean colour around each place, and how its parts vary together. */
function spreadOf(
	{ width, height, red, green, blue }: Colors,
	weights: Float32Array,
): Float32Array[] {
	const around = (values: Float32Array) =>
		boxBlur(boxBlur(values, width, height, reach), width, height, reach);
	const all = around(weights);
	const mean = (values: Float32Array) =>
		around(values.map((value, at) => value * (weights[at] as number))).map(
			(sum, at) => sum / ((all[at] as number) + 1e-4),
		);
	const parts = [red, green, blue];
	const means = parts.map(mean);
	const away = parts.map((part, color) =>
		part.map((value, at) => value - (means[color]?.[at] as number)),
	) as [Float32Array, Float32Array, Float32Array];
	const together = (a: Float32Array, b: Float32Array) =>
		mean(a.map((value, at) => value * (b[at] as number)));
	const [r, g, b] = away;
	return [
		...means,
		...[together(r, r), together(r, g), together(r, b)],
		...[together(g, g), together(g, b), together(b, b)],
	];
}

/** Each colour's distance from the mean one, in usual differences (after Mahalanobis). */
function distances(
	{ red, green, blue }: Colors,
	spread: readonly Float32Array[],
): Float32Array {
	return red.map((_, at) => {
		const of = (part: number) => (spread[part] as Float32Array)[at] as number;
		const r = (red[at] as number) - of(0);
		const g = (green[at] as number) - of(1);
		const b = (blue[at] as number) - of(2);
		const [rr, rg, rb] = [of(3) + leastSpread, of(4), of(5)];
		const [gg, gb, bb] = [of(6) + leastSpread, of(7), of(8) + leastSpread];
		const [irr, irg, irb] = [
			gg * bb - gb * gb,
			gb * rb - rg * bb,
			rg * gb - gg * rb,
		];
		const [igg, igb, ibb] = [
			rr * bb - rb * rb,
			rb * rg - rr * gb,
			rr * gg - rg * rg,
		];
		const sum =
			r * (irr * r + 2 * irg * g + 2 * irb * b) +
			g * (igg * g + 2 * igb * b) +
			b * ibb * b;
		return Math.sqrt(Math.max(0, sum / (rr * irr + rg * irg + rb * irb)));
	});
}

/** Where the largest value around each place is. */
function largestAround(
	values: Float32Array,
	{ width, height }: Size,
	radius: number,
): Uint32Array {
	const along = (from: Uint32Array, step: number, length: number) =>
		from.map((own, at) => {
			const place = step === 1 ? at % width : Math.floor(at / width);
			const first = Math.max(-radius, -place);
			const last = Math.min(radius, length - 1 - place);
			let most = own;
			for (let away = first; away <= last; away++) {
				const other = from[at + away * step] as number;
				if ((values[other] as number) > (values[most] as number)) most = other;
			}
			return most;
		});
	const own = Uint32Array.from(values.keys());
	return along(along(own, 1, width), width, height);
}
