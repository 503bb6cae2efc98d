// Writes the stickers that the app ships, their catalog and the words to find them by:
// `node content/stickers/makeStickers.mjs`. They are drawings that move by themselves in
// browsers; the engine draws them in the film.
import {
	mkdirSync,
	readdirSync,
	readFileSync,
	rmSync,
	writeFileSync,
} from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { fetchPackage } from "../fetchPackage.mjs";
import { movements } from "./movements.mjs";
import { movingSvg } from "./movingSvg.mjs";
import { plainDrawing } from "./plainDrawing.mjs";
import { stickers } from "./stickers.mjs";

const read = (path) => JSON.parse(readFileSync(path, "utf8"));
const noto = fetchPackage("@iconify-json/noto@1");
const annotations = `${fetchPackage("cldr-annotations-full@48")}/annotations`;
const { icons } = read(`${noto}/icons.json`);
const characters = Object.fromEntries(
	Object.entries(read(`${noto}/chars.json`)).map(([code, name]) => [
		name,
		String.fromCodePoint(
			...code.split("-").map((part) => Number.parseInt(part, 16)),
		),
	]),
);

const folder = "content/shipped/packages/gui_editor_video/assets/stickers";
rmSync(folder, { recursive: true, force: true });
mkdirSync(`${folder}/words`, { recursive: true });

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();

const catalog = { updatedAt: "2026-12-30T00:00:00Z" };
const names = [];
for (const [section, list] of Object.entries(stickers)) {
	const data = {};
	for (const entry of list.trim().split(/\s+/)) {
		const [name, movement] = entry.split(":");
		const { definitions, drawing } = await page.evaluate(plainDrawing, {
			body: icons[name].body,
			tears: /^(sob|laugh)$/.test(movement) ? movements[movement][0] : 0,
		});
		const { markup, seconds } = movingSvg(drawing, movement);
		const [from, size] = movement ? [-18, 164] : [-4, 136];
		writeFileSync(
			`${folder}/${name}.svg`,
			`<svg xmlns="http://www.w3.org/2000/svg" data-sticker="${seconds}" width="512" height="512" viewBox="${from} ${from} ${size} ${size}">${definitions}${markup}</svg>`,
		);
		data[`${name}.svg`] = { name: { en: name.replaceAll("-", " ") } };
		names.push(name);
	}
	catalog[section] = { metadata: { title: { en: section } }, data };
}
await browser.close();
writeFileSync(
	`${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);

/** Languages as the app and as the annotations name them. */
const locales = readdirSync("src/l10n/locales").map((file) =>
	file.replace(".ts", ""),
);
const annotated = { zh_Hans: "zh", zh_Hant: "zh-Hant" };
for (const locale of ["en", ...locales]) {
	const known = read(
		`${annotations}/${annotated[locale] ?? locale}/annotations.json`,
	).annotations.annotations;
	const words = names.map((name) => {
		const character = characters[name] ?? "";
		const { tts = [], default: others = [] } =
			known[character] ?? known[character.replace("\ufe0f", "")] ?? {};
		return [name, [...new Set([...tts, ...others])].join(" ").toLowerCase()];
	});
	writeFileSync(
		`${folder}/words/${locale}.json`,
		JSON.stringify(Object.fromEntries(words)),
	);
}
