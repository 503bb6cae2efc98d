/*
 * Puts small prints of a few flat colours through freshColors, which changes them in place, and
 * reads back what became of each colour. The colours alternate pixel by pixel, so the first few
 * pixels hold each of them once.
 */
import { expect, test } from "vitest";
import { freshColors } from "./freshColors.ts";

type Color = readonly [number, number, number];

/** What becomes of a print that shows the same much of each of these colours. */
function freshened(...colors: readonly Color[]): Color[] {
	const data = new Uint8ClampedArray(colors.length * 400);
	for (let at = 0; at < data.length; at += 4)
		data.set([...(colors[(at / 4) % colors.length] as Color), 255], at);
	freshColors({ width: colors.length * 10, height: 10, data });
	return colors.map((_, at) => [...data.subarray(at * 4, at * 4 + 3)] as never);
}

const cast = ([red, , blue]: Color) => red - blue;

// The middle one of the three blacks is 33, just past "fadedFrom", so each channel is stretched by
// itself: 60, 33 and 17 all end below 5.
test("a faded print has a neutral black and white again", () => {
	const [black, white, sky] = freshened(
		[60, 33, 17],
		[242, 210, 150],
		[120, 130, 128],
	) as [Color, Color, Color];
	expect(Math.max(...black)).toBeLessThan(15);
	expect(Math.min(...white)).toBeGreaterThan(240);
	expect(cast(sky)).toBeLessThan(-60);
});

// The brown has too little colour and only changes its light; the flower's middle black is 12, so
// its channels share one span.
test.each<[string, ...Color[]]>([
	["a brown print", [60, 52, 40], [140, 128, 104], [222, 206, 176]],
	["a red flower", [190, 12, 4], [250, 90, 10], [240, 160, 20]],
])("%s keeps its tone", (_, ...colors) => {
	for (const [at, color] of freshened(...colors).entries())
		expect(Math.abs(cast(color) - cast(colors[at] as Color))).toBeLessThan(12);
});

test("what gets its blacks back is no darker than before", () => {
	const hazy: Color[] = [
		[60, 60, 64],
		[120, 124, 128],
		[140, 146, 150],
		[150, 160, 170],
		[170, 180, 186],
		[250, 250, 250],
	];
	// Green stands for the light, as the curve is chosen by green, too. Stretched without a bend,
	// its sum would fall from 920 to about 752.
	const light = (colors: readonly Color[]) =>
		colors.reduce((sum, [, green]) => sum + green, 0);
	const clear = freshened(...hazy);
	expect(Math.max(...(clear[0] as Color))).toBeLessThan(20);
	expect(light(clear)).toBeGreaterThan(light(hazy) * 0.97);
});
