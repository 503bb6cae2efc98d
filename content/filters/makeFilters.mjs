// Writes the colour filters that the app ships: `node content/filters/makeFilters.mjs`.
// Each look is a function from one colour to another, stored as a table of its results.
import { mkdirSync, writeFileSync } from "node:fs";

const size = 17;
const folder = "content/shipped/packages/gui_editor/assets/filters";

const lumaOf = ([r, g, b]) => 0.2126 * r + 0.7152 * g + 0.0722 * b;
const mix = (a, b, part) => a.map((value, i) => value + (b[i] - value) * part);
const gain = (color, gains) => color.map((value, i) => value * gains[i]);
const saturate = (color, amount) =>
	mix(Array(3).fill(lumaOf(color)), color, amount);
/** An S-shaped curve around the middle grey; black and white stay. */
const contrast = (color, amount) =>
	color.map((x) => mix([x], [x * x * (3 - 2 * x)], amount)[0]);
/** Dark tones lean to one colour and light ones to another. */
const tone = (color, dark, light, part) => {
	const luma = lumaOf(color);
	const tint = mix(dark, light, luma);
	return mix(
		color,
		color.map((x, i) => x + (tint[i] - 0.5) * 0.5),
		part,
	);
};
/** Black turns grey and white loses its glare, as on old prints. */
const fade = (color, black, white) =>
	color.map((x) => black + x * (white - black));

const looks = {
	golden: (c) =>
		saturate(
			contrast(tone(c, [0.5, 0.42, 0.38], [0.72, 0.56, 0.3], 0.6), 0.25),
			1.1,
		),
	coast: (c) =>
		contrast(tone(c, [0.3, 0.52, 0.62], [0.66, 0.54, 0.42], 0.7), 0.35),
	film: (c) =>
		fade(
			saturate(tone(c, [0.42, 0.52, 0.5], [0.58, 0.54, 0.42], 0.5), 0.85),
			0.06,
			0.96,
		),
	vivid: (c) => saturate(contrast(c, 0.4), 1.35),
	mono: (c) => contrast(Array(3).fill(lumaOf(gain(c, [1.1, 1, 0.8]))), 0.5),
	rose: (c) =>
		fade(tone(c, [0.56, 0.44, 0.56], [0.64, 0.5, 0.54], 0.6), 0.04, 1),
	night: (c) =>
		saturate(
			gain(
				contrast(tone(c, [0.36, 0.44, 0.66], [0.46, 0.52, 0.64], 0.7), 0.3),
				[0.8, 0.86, 1],
			),
			0.8,
		),
	letter: (c) => {
		const luma = lumaOf(c);
		return fade(
			mix([luma * 1.08, luma * 0.95, luma * 0.74], c, 0.15),
			0.05,
			0.98,
		);
	},
};

mkdirSync(folder, { recursive: true });
for (const [name, look] of Object.entries(looks)) {
	const lines = [`TITLE "${name}"`, `LUT_3D_SIZE ${size}`];
	const steps = Array.from({ length: size }, (_, i) => i / (size - 1));
	for (const b of steps)
		for (const g of steps)
			for (const r of steps)
				lines.push(
					look([r, g, b])
						.map((x) => +Math.min(1, Math.max(0, x)).toFixed(4))
						.join(" "),
				);
	writeFileSync(`${folder}/${name}.cube`, `${lines.join("\n")}\n`);
}
