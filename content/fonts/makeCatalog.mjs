// Writes the catalog of fonts for texts, with a sample of each that is new, or named:
// `node content/fonts/makeCatalog.mjs [font …]`, after makeFonts.py.
import { readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { openTiles } from "../previews/tiles.mjs";

const folder = "content/shipped/packages/gui_editor/assets/text_overlay";
const sections = JSON.parse(
	readFileSync(`${import.meta.dirname}/fonts.json`, "utf8"),
);
const samples = openTiles(`${folder}/samples`, process.argv.slice(2));

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();

/** "DMSerifDisplay" is called "DM Serif Display". */
const titleOf = (family) =>
	family
		.replace(/([a-z])([A-Z])/g, "$1 $2")
		.replace(/([A-Z]{2})([A-Z][a-z])/g, "$1 $2")
		.replace(/([a-z])(\d)/g, "$1 $2");

const catalog = { updatedAt: "2026-12-30T00:00:00Z" };
for (const [name, fonts] of Object.entries(sections)) {
	const data = {};
	for (const [family, { sample = "Aa" }] of Object.entries(fonts)) {
		if (samples.lacks(family)) {
			const font = readFileSync(`${folder}/fonts/${family}.ttf`, "base64");
			const picture = await page.evaluate(drawSample, { family, font, sample });
			samples.write(family, Buffer.from(picture, "base64"));
		}
		data[`samples/${family}.webp`] = {
			name: { en: titleOf(family) },
			attachments: [`font:${family}`],
		};
	}
	catalog[name] = { metadata: { title: { en: name } }, data };
}
samples.close();
writeFileSync(
	`${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);
await browser.close();

/** White letters that fill the picture as far as they can; runs in the page. */
async function drawSample({ family, font, sample }) {
	const face = new FontFace(family, `url(data:font/ttf;base64,${font})`);
	document.fonts.add(await face.load());
	const canvas = document.createElement("canvas");
	canvas.width = canvas.height = 128;
	const context = canvas.getContext("2d");
	context.font = `100px ${family}`;
	const box = context.measureText(sample);
	const width = box.actualBoundingBoxLeft + box.actualBoundingBoxRight;
	const height = box.actualBoundingBoxAscent + box.actualBoundingBoxDescent;
	const scale = Math.min(100 / width, 72 / height);
	context.translate(64, 64);
	context.scale(scale, scale);
	context.fillStyle = "white";
	context.fillText(
		sample,
		box.actualBoundingBoxLeft - width / 2,
		box.actualBoundingBoxAscent - height / 2,
	);
	return canvas.toDataURL("image/webp", 0.8).split(",")[1];
}
