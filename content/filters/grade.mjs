import {
	fromLight,
	toLight,
	toPerceived,
	visibleLight,
} from "./colorSpaces.mjs";
import { layerCurve, mixDyes } from "./film.mjs";

/** Where the colours lie on the wheel, in degrees. */
const wheel = {
	red: 27,
	orange: 58,
	yellow: 105,
	green: 142,
	aqua: 195,
	blue: 255,
	purple: 305,
	pink: 350,
};

const three = (value) => (Array.isArray(value) ? value : [value, value, value]);
const between = (a, b, part) => a + (b - a) * part;
const step = (from, to, x) => {
	const part = Math.min(1, Math.max(0, (x - from) / (to - from)));
	return part * part * (3 - 2 * part);
};
const apart = (a, b) => Math.abs(((a - b + 540) % 360) - 180);

/**
 * A look as a function from one screen colour to another.
 *
 * - `exposure`: in stops. `warmth`, `tint`: of the light, towards orange and towards pink.
 * - `contrast`, `middle`, `purity`: of the film's layers, see `film.mjs`.
 * - `black`, `white`: what the print's darkest and lightest places look like.
 * - `shadows`, `lights`: a hue in degrees and how much of it lies over them.
 * - `saturation`; `hues`: for a part of the wheel, degrees to turn, times the colour, and
 *   lightness to add.
 * - `skin`: how much the tones of skin are kept from all this, from 0 to 1.
 * - `grey`: for black and white, how much of red, green and blue makes it light.
 */
export function grade({
	exposure = 0,
	warmth = 0,
	tint = 0,
	contrast = 1.15,
	middle = 1,
	purity = 0,
	black = 0,
	white = 1,
	shadows = [0, 0],
	lights = [0, 0],
	saturation = 1,
	hues = {},
	skin = 0.6,
	grey,
}) {
	const gains = [
		2 ** (exposure + warmth * 0.5 + tint * 0.12),
		2 ** (exposure - tint * 0.25),
		2 ** (exposure - warmth * 0.6 + tint * 0.12),
	];
	const middles = three(middle);
	const curves = three(contrast).map((value, i) =>
		layerCurve(value, middles[i]),
	);
	const blacks = three(black);
	const whites = three(white);
	const turns = Object.entries(hues).map(([name, change]) => [
		wheel[name],
		...change,
	]);

	return (color) => {
		let light = color.map(toLight);
		const before = toPerceived(light);
		if (grey) {
			const sum = grey[0] + grey[1] + grey[2];
			const shade = light.reduce((all, x, i) => all + (x * grey[i]) / sum, 0);
			light = [shade, shade, shade];
		}
		// More light than white glows out instead of being cut off.
		light = light.map((x, i) => {
			const lit = x * gains[i];
			return gains[i] > 1 ? lit / (1 + (gains[i] - 1) * x) : lit;
		});
		light = light.map((x, i) => curves[i](x));
		if (purity) light = mixDyes(light, purity);

		let [lightness, a, b] = toPerceived(light.map((x) => Math.max(0, x)));
		let chroma = Math.hypot(a, b) * saturation;
		let hue = (Math.atan2(b, a) * 180) / Math.PI;
		const from = hue;
		for (const [centre, turn, times, add] of turns) {
			const near = 1 - step(0, 42, apart(from, centre));
			hue += turn * near;
			lightness += add * near * Math.min(1, chroma * 6);
			chroma *= between(1, times, near);
		}
		a = chroma * Math.cos((hue * Math.PI) / 180);
		b = chroma * Math.sin((hue * Math.PI) / 180);

		const dark = (1 - step(0.15, 0.75, lightness)) * step(0, 0.3, lightness);
		const bright =
			step(0.35, 0.9, lightness) * (1 - step(0.93, 1.02, lightness));
		for (const [[toneHue, strength], part] of [
			[shadows, dark],
			[lights, bright],
		]) {
			a += Math.cos((toneHue * Math.PI) / 180) * strength * part;
			b += Math.sin((toneHue * Math.PI) / 180) * strength * part;
		}

		if (!grey && skin) {
			const part = skin * skinness(before);
			// Skin keeps its own hue, and of the look about half the strength.
			const strength = between(
				Math.hypot(a, b),
				Math.hypot(before[1], before[2]),
				0.5,
			);
			const own = Math.hypot(before[1], before[2]) || 1;
			a = between(a, (before[1] / own) * strength, part);
			b = between(b, (before[2] / own) * strength, part);
		}
		return visibleLight([lightness, a, b]).map((x, i) => {
			const shown = fromLight(Math.min(1, Math.max(0, x)));
			return blacks[i] + shown * (whites[i] - blacks[i]);
		});
	};
}

/** From 0 to 1: how much a colour may be that of skin, light or dark. */
function skinness([lightness, a, b]) {
	const chroma = Math.hypot(a, b);
	const hue = (Math.atan2(b, a) * 180) / Math.PI;
	return (
		(1 - step(14, 34, apart(hue, 52))) *
		step(0.015, 0.045, chroma) *
		(1 - step(0.12, 0.17, chroma)) *
		step(0.2, 0.35, lightness)
	);
}
