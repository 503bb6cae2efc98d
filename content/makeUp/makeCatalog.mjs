// Writes the catalog of make-up and draws the tiles of what is new, or named:
// `node content/makeUp/makeCatalog.mjs [look …]`.
// Needs Debian's package tools and its network.
import { writeFileSync } from "node:fs";
import { openStudio } from "../previews/studio.mjs";
import { openTiles } from "../previews/tiles.mjs";

const folder = "packages/gui_editor/assets/makeup";
const previews = `content/shipped/${folder}/previews`;

const studio = await openStudio();
const { items, drawn } = await studio.page.evaluate(async (size) => {
	const { makeUpItems } = await import("/content/makeUp/looks.ts");
	const { drawMakeUp } = await import("/content/makeUp/drawMakeUp.ts");
	const drawn = await drawMakeUp("/pictures/portrait", size);
	return { items: makeUpItems, drawn };
}, 160);
await studio.close();
const tiles = openTiles(previews, process.argv.slice(2));
for (const [id, picture] of Object.entries(drawn))
	if (tiles.lacks(id)) tiles.write(id, Buffer.from(picture, "base64"));
tiles.close();

const sections = Object.entries(items).map(([section, items]) => {
	const data = Object.entries(items).map(([id, { name }]) => [
		`${folder}/previews/${id}.webp`,
		{ name: { en: name }, attachments: [id] },
	]);
	const all = [["none", { name: { en: "None" } }], ...data];
	return [section, { metadata: {}, data: Object.fromEntries(all) }];
});
writeFileSync(
	`content/shipped/${folder}/config.json`,
	`${JSON.stringify({ updatedAt: "2026-12-30T00:00:00Z", ...Object.fromEntries(sections) }, null, "\t")}\n`,
);
