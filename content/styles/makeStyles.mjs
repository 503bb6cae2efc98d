// Writes the catalog of styles and draws the tiles of those that are new, or named:
// `node content/styles/makeStyles.mjs [pencil …]`. Needs Debian's package tools and its network.
import { execFileSync } from "node:child_process";
import { existsSync, mkdirSync, readFileSync, writeFileSync } from "node:fs";
import { openStudio } from "../previews/studio.mjs";
import { asked, drawn, past, titles } from "./styles.mjs";

const shipped = "content/shipped/";
const assets = "packages/gui_editor_video/assets";
const folder = `${assets}/ai_video_editing`;
const again = process.argv.slice(2);
mkdirSync(`${shipped}${folder}/previews`, { recursive: true });

let studio;
const content = {};
// Past styles go through the same loop, so their shaders and tiles stay in the catalog for
// projects that still name them. Section names become keys of the JSON, in the order they are
// added here.
for (const [section, items] of Object.entries({ ...drawn, Past: past })) {
	const data = {};
	for (const [id, name] of Object.entries(items)) {
		const shader = `${folder}/glsl/${id}.glsl`;
		const tile = `${folder}/previews/${id}.webp`;
		if (!existsSync(shipped + tile) || again.includes(id))
			await drawTile(shipped + shader, shipped + tile);
		// Keyed by the picture, with the shader attached. For `pencil` that is
		// `previews/pencil.webp` with `glsl/pencil.glsl`.
		data[tile] = { name: { en: name }, attachments: [shader] };
	}
	// Nobody sees the title of what is offered no more.
	const metadata = section in drawn ? { title: { en: section } } : {};
	content[section] = { metadata, data };
}
// These need no tile: a sticker is their picture, and the prompt takes the place of the shader.
for (const [section, items] of Object.entries(asked)) {
	const title = titles[section];
	content[section] = {
		metadata: title ? { title: { en: title } } : {},
		data: Object.fromEntries(
			Object.entries(items).map(([sticker, [name, prompt]]) => [
				`${assets}/stickers/${sticker}.svg`,
				{ name: { en: name }, prompt: { en: prompt } },
			]),
		),
	};
}
// If no tile had to be drawn, `studio` was never opened and there is nothing to close.
await studio?.close();
writeFileSync(
	`${shipped}${folder}/config.json`,
	`${JSON.stringify({ updatedAt: "2026-12-31T00:00:00Z", ...content }, null, "\t")}\n`,
);

async function drawTile(shader, tile) {
	// Opened at the first tile and kept for the rest.
	studio ??= await openStudio();
	const [large] = await studio.draw({
		look: { kind: "effect", source: readFileSync(shader, "utf8") },
		pictures: ["face"],
		...{ width: 480, height: 480, type: "image/png", times: [0.5] },
	});
	// The PNG goes in through standard input, so no large picture is left on disk.
	execFileSync(
		"convert",
		["png:-", "-resize", "192x192", "-quality", "82", tile],
		{ input: large },
	);
}
