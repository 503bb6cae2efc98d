import { readFileSync } from "node:fs";
import { expect, test } from "vitest";
import { parseContentData } from "../../src/content/catalog/contentData.ts";
import { type CubeLut, parseCubeLut } from "../../src/editor/looks/cubeLut.ts";

type Rgb = [red: number, green: number, blue: number];

const shipped = "content/shipped/";
const catalogPath = "packages/gui_editor/assets/filters/config.json";
const catalog = parseContentData(
	catalogPath,
	JSON.parse(readFileSync(shipped + catalogPath, "utf8")),
);

const filesOf = (section: string) =>
	catalog.sections
		.filter(({ name }) => section === "" || name === section)
		.flatMap(({ mediaItems }) => mediaItems)
		.flatMap(({ metadata }) => metadata.attachments ?? []);

const tableOf = (file: string) =>
	parseCubeLut(readFileSync(shipped + file, "utf8")) as CubeLut;

/** The entry nearest to a colour. */
function lookUp({ size, data }: CubeLut, color: Rgb): Rgb {
	const [r, g, b] = color.map((x) => Math.round(x * (size - 1))) as Rgb;
	const at = 3 * (r + size * (g + size * b));
	return [...data.subarray(at, at + 3)] as Rgb;
}

const lumaOf = ([r, g, b]: Rgb) => 0.2126 * r + 0.7152 * g + 0.0722 * b;

test.each(filesOf(""))("%s keeps shades apart and smooth", (file) => {
	const table = tableOf(file);
	const greys = Array.from({ length: table.size }, (_, i) => {
		const grey = i / (table.size - 1);
		return lumaOf(lookUp(table, [grey, grey, grey]));
	});
	const rises = greys.slice(1).map((luma, i) => luma - (greys[i] as number));
	expect(Math.min(...rises)).toBeGreaterThan(0.002);

	// Where neighbours are far apart, soft skies would get edges.
	const { size, data } = table;
	let widest = 0;
	for (const next of [3, 3 * size, 3 * size ** 2])
		for (let i = 0; i + next < data.length; i++) {
			const isLast = Math.floor(i / next) % size === size - 1;
			const apart = Math.abs((data[i + next] as number) - (data[i] as number));
			if (!isLast) widest = Math.max(widest, apart);
		}
	expect(widest).toBeLessThan(0.38);
});

test.each(filesOf("Portrait"))("%s leaves skin its colour", (file) => {
	const table = tableOf(file);
	const skins: Rgb[] = [
		[0.875, 0.6875, 0.5625],
		[0.75, 0.5625, 0.4375],
		[0.5625, 0.375, 0.25],
		[0.375, 0.25, 0.1875],
	];
	for (const skin of skins) {
		const [red, green, blue] = lookUp(table, skin);
		expect(red).toBeGreaterThan(green);
		expect(green).toBeGreaterThan(blue - 0.01);
	}
});
