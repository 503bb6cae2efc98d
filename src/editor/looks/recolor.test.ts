import { expect, test } from "vitest";
import { parseCubeLut } from "./cubeLut.ts";
import { recolor } from "./recolor.ts";

/** A table whose entries come from a function of red, green and blue. */
function tableOf(size: number, look: (color: number[]) => number[]) {
	const lines = [`LUT_3D_SIZE ${size}`];
	const steps = Array.from({ length: size }, (_, i) => i / (size - 1));
	for (const b of steps)
		for (const g of steps)
			for (const r of steps) lines.push(look([r, g, b]).join(" "));
	const lut = parseCubeLut(lines.join("\n"));
	if (!lut) throw new Error("The table is broken.");
	return lut;
}

const colors = [
	...[0, 0, 0, 255, 255, 255, 255, 255],
	...[12, 99, 201, 128, 254, 1, 77, 0],
];

test.each<[string, number, (color: number[]) => number[]]>([
	["nothing", 2, (color) => color],
	["red for blue", 5, ([r = 0, g = 0, b = 0]) => [b, g, r]],
	["half the light", 17, (color) => color.map((x) => x / 2)],
])("a table that does %s does it to all colours", (_, size, look) => {
	const pixels = new Uint8ClampedArray(colors);
	recolor(pixels, tableOf(size, look));
	for (let at = 0; at < colors.length; at += 4) {
		const expected = look(colors.slice(at, at + 3).map((x) => x / 255));
		for (const [channel, value] of expected.entries())
			expect(
				Math.abs((pixels[at + channel] as number) - 255 * value),
			).toBeLessThan(1);
		expect(pixels[at + 3]).toBe(colors[at + 3]);
	}
});
