import { type Matrix, steps } from "./matrix.ts";

/** What the tune and colour sliders do to a picture. */
export interface Adjustments {
	/** None when the colours stay as they are. */
	colors?: ColorMatrix;
	/** From 0 to 1. */
	blur: number;
	sharpness: number;
}

/** New colour = `matrix` × colour + `offset`, on channels from 0 to 1. */
interface ColorMatrix {
	matrix: Matrix;
	offset: readonly [red: number, green: number, blue: number];
}

const colorSliders = [
	"brightness",
	"contrast",
	"saturation",
	"hue",
	"warmth",
	"colorRed",
	"colorGreen",
	"colorBlue",
] as const;
type ColorSliders = Record<(typeof colorSliders)[number], number>;

/**
 * Slider values by name: most sliders run from -50 to 50, blur and sharpness from 0 to
 * 100. Undefined when they change nothing.
 */
export function adjustmentsOf(
	values: Readonly<Record<string, number>>,
	intensity: number,
): Adjustments | undefined {
	const part = (value: number | undefined, full: number) =>
		(Number(value ?? 0) / full) * intensity || 0;
	// Panels say "warmness", stored tracks and keyframes "warmth".
	const named: Record<string, number | undefined> = {
		...values,
		warmth: values.warmth ?? values.warmness,
	};
	const sliders = Object.fromEntries(
		colorSliders.map((name) => [name, part(named[name], 50)]),
	) as ColorSliders;
	const colors = Object.values(sliders).some((value) => value !== 0)
		? colorMatrix(sliders)
		: undefined;
	const blur = Math.max(0, part(values.blur, 100));
	const sharpness = Math.max(0, part(values.sharpness, 100));
	return colors || blur || sharpness ? { colors, blur, sharpness } : undefined;
}

/** All sliders that treat every pixel alike come down to one matrix. */
function colorMatrix(sliders: ColorSliders): ColorMatrix {
	const { brightness, contrast, saturation, hue, warmth } = sliders;
	const contrastGain = contrast > 0 ? 1 + contrast : 1 + contrast * 0.7;
	const gains: Matrix = [
		(1 + sliders.colorRed * 0.5) * (1 + warmth * 0.2) * contrastGain,
		...[0, 0, 0],
		(1 + sliders.colorGreen * 0.5) * (1 + warmth * 0.02) * contrastGain,
		...[0, 0, 0],
		(1 + sliders.colorBlue * 0.5) * (1 - warmth * 0.2) * contrastGain,
	];
	const shift = brightness * 0.3 * contrastGain + 0.5 * (1 - contrastGain);
	return {
		matrix: steps(
			hueMatrix(hue * Math.PI),
			saturationMatrix(saturation),
			gains,
		),
		offset: [shift, shift, shift],
	};
}

const [red, green, blue] = [0.213, 0.715, 0.072];

function saturationMatrix(change: number): Matrix {
	const keep = 1 + change;
	const lose = -change;
	return [
		...[keep + lose * red, lose * red, lose * red],
		...[lose * green, keep + lose * green, lose * green],
		...[lose * blue, lose * blue, keep + lose * blue],
	];
}

/** Turns the hues by an angle and keeps the luma of every colour. */
function hueMatrix(radians: number): Matrix {
	const cos = Math.cos(radians);
	const sin = Math.sin(radians);
	return [
		red + cos * (1 - red) - sin * red,
		red - cos * red + sin * 0.143,
		red - cos * red - sin * (1 - red),
		green - cos * green - sin * green,
		green + cos * (1 - green) + sin * 0.14,
		green - cos * green + sin * green,
		blue - cos * blue + sin * (1 - blue),
		blue - cos * blue - sin * 0.283,
		blue + cos * (1 - blue) + sin * blue,
	];
}
