// Writes a catalog of presets and draws the tiles of those that are new, or named:
// `node content/presets/makeCatalog.mjs skypaint [preset …]`.
// Its folder here holds `presets.ts`, which exports `presets` (a `PresetTable`), and `drawTiles.ts`,
// which exports `drawTiles(size)`: WebP pictures in base64 by their ids, drawn in a browser. That can
// fetch `/pictures/NAME` (see `content/previews/pictures.mjs`).
// Needs Debian's package tools and its network.
import { writeFileSync } from "node:fs";
import { openStudio } from "../previews/studio.mjs";
import { openTiles } from "../previews/tiles.mjs";

const [name, ...again] = process.argv.slice(2);
const folder = `packages/gui_editor/assets/${name}`;
const previews = `content/shipped/${folder}/previews`;

const studio = await openStudio();
const { presets, tiles } = await studio.page.evaluate(async (name) => {
	const { presets } = await import(`/content/presets/${name}/presets.ts`);
	const { drawTiles } = await import(`/content/presets/${name}/drawTiles.ts`);
	return { presets, tiles: await drawTiles(192) };
}, name);
await studio.close();

const kept = openTiles(previews, again);
const titles = Object.keys(presets);
const sections = titles.map((title) => {
	const data = Object.entries(presets[title]).map(([id, { name, prompt }]) => {
		if (!tiles[id]) throw new Error(`${id} has no tile`);
		if (kept.lacks(id)) kept.write(id, Buffer.from(tiles[id], "base64"));
		return [
			`${folder}/previews/${id}.webp`,
			{ name: { en: name }, prompt: { en: prompt } },
		];
	});
	return [
		title,
		{
			// One section needs no tabs, and no title.
			metadata: titles.length > 1 ? { title: { en: title } } : {},
			data: { none: { name: { en: "None" } }, ...Object.fromEntries(data) },
		},
	];
});
kept.close();
writeFileSync(
	`content/shipped/${folder}/config.json`,
	`${JSON.stringify({ updatedAt: "2026-12-31T00:00:00Z", ...Object.fromEntries(sections) }, null, "\t")}\n`,
);
