// Writes the animated texts that the app ships and their catalogs, and draws the tiles of those
// that are new, or named: `node content/texts/makeTexts.mjs [design …]`. The designs are in
// designs.mjs and captions.mjs; the engine puts the user's words and font into them.
import { mkdirSync, writeFileSync } from "node:fs";
import { openEnginePage } from "../enginePage.mjs";
import { animatedWebp } from "../previews/animatedWebp.mjs";
import { openTiles } from "../previews/tiles.mjs";
import { animationOf, previewOf } from "./animationOf.mjs";
import { captions } from "./captions.mjs";
import { designs } from "./designs.mjs";

const shipped = "content/shipped/";
const texts = "packages/gui_editor_video/assets/lottie_texts";

/** What is made, and how long each tile moves and rests. */
const catalogs = {
	text_styles: { designs, movingSec: 2.2, restSec: 1.2 },
	caption_styles: {
		designs: captions,
		wordTimes: [0, 0.75],
		...{ movingSec: 1.5, restSec: 0.1 },
	},
};

const size = 144;
const framesPerSecond = 12;

/** As projects and catalogs name a design: "lowerThird" is a "Lower third". */
const titleOf = (name) =>
	name
		.replace(/\d+$/, "")
		.replace(/^./, (first) => first.toUpperCase())
		.replace(/[A-Z]/g, (letter, at) =>
			at ? ` ${letter.toLowerCase()}` : letter,
		);

/** How the words come, in motion. */
async function drawTile(name, design, { movingSec, restSec, wordTimes }) {
	engine ??= await openEnginePage();
	const frames = await engine.page.evaluate(
		async (preview) => {
			const { drawPreview } = await import("/content/texts/drawText.ts");
			return drawPreview(preview);
		},
		{
			animation: previewOf(name, design),
			words: design.words ? "Hey\nyou" : "Hey you",
			wordTimes,
			times: Array.from(
				{ length: movingSec * framesPerSecond },
				(_, i) => i / framesPerSecond,
			),
			size,
		},
	);
	const pictures = frames.map((frame) => Buffer.from(frame, "base64"));
	return animatedWebp(
		pictures,
		size,
		pictures.map((_, i) =>
			i < pictures.length - 1 ? 1 / framesPerSecond : restSec,
		),
	);
}

async function makeCatalog(name, kind) {
	const catalog = `packages/gui_editor_video/assets/${name}`;
	const folder = name === "text_styles" ? texts : `${texts}/captions`;
	// Texts that are offered no more stay, for the films that have them.
	mkdirSync(shipped + folder, { recursive: true });
	const tiles = openTiles(`${shipped}${catalog}/previews`, again);
	const data = {};
	for (const [name, design] of Object.entries(kind.designs)) {
		const file = `${folder}/${name}.json`;
		writeFileSync(shipped + file, JSON.stringify(animationOf(name, design)));
		if (tiles.lacks(name))
			tiles.write(name, await drawTile(name, design, kind));
		data[`previews/${name}.webp`] = {
			name: { en: design.title ?? titleOf(name) },
			// Its font comes with it, so that nobody sees the words in another one first.
			attachments: [
				file,
				`font:${design.font ?? "Lexend"}`,
				...(design.look.restType?.font
					? [`font:${design.look.restType.font}`]
					: []),
			],
		};
	}
	tiles.close();
	writeFileSync(
		`${shipped}${catalog}/config.json`,
		`${JSON.stringify({ updatedAt: "2026-12-30T00:00:00Z", All: { metadata: {}, data } }, null, "\t")}\n`,
	);
}

const again = process.argv.slice(2);
let engine;
for (const [name, kind] of Object.entries(catalogs))
	await makeCatalog(name, kind);
await engine?.close();
