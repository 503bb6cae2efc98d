// Writes the stickers that the app ships, their catalog, their names in all languages and
// the words to find them by: `node content/stickers/makeStickers.mjs`. They are drawings
// that move by themselves in browsers; the engine draws them in the film. Those that are
// offered no more stay, for the films that have them.
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { chromium } from "playwright";
import { findChromium } from "../../scripts/chromium.mjs";
import { fetchPackage } from "../fetchPackage.mjs";
import { drawn, drawnBody } from "./drawn.mjs";
import { movements } from "./movements.mjs";
import { movingSvg } from "./movingSvg.mjs";
import { papers } from "./paper.mjs";
import { plainDrawing } from "./plainDrawing.mjs";
import { stickers } from "./stickers.mjs";
import { wordStickers } from "./wordStickers.mjs";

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

const own = { ...drawn, ...papers, ...wordStickers };
for (const [name, drawing] of Object.entries(own)) {
	icons[name] = { body: drawing.body ?? drawnBody(drawing) };
	characters[name] = characters[drawing.like];
}

/** Languages as the annotations name them, where the app does otherwise. */
const annotated = { zh_Hans: "zh", zh_Hant: "zh-Hant" };

/** What people call each drawing, and the words that they know it by. */
function annotationsIn(locale) {
	const language = annotated[locale] ?? locale;
	const { annotations: known } = read(
		`${annotations}/${language}/annotations.json`,
	).annotations;
	return (name) => {
		const character = characters[name] ?? "";
		const { tts = [], default: others = [] } =
			known[character] ?? known[character.replace("\ufe0f", "")] ?? {};
		const { title } = own[name] ?? {};
		const [first = "", ...rest] = title ?? tts[0] ?? "";
		const words = [...new Set([...(title ? [title] : []), ...tts, ...others])];
		return {
			title: first.toLocaleUpperCase(language) + rest.join(""),
			words: words.join(" ").toLowerCase(),
		};
	};
}

const folder = "content/shipped/packages/gui_editor_video/assets/stickers";
mkdirSync(`${folder}/words`, { recursive: true });

const browser = await chromium.launch({ executablePath: findChromium() });
const page = await browser.newPage();

const catalog = { updatedAt: "2026-12-30T00:00:00Z" };
const names = [];
const inEnglish = annotationsIn("en");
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
		data[`${name}.svg`] = { name: { en: inEnglish(name).title } };
		names.push(name);
	}
	catalog[section] = { metadata: { title: { en: section } }, data };
}
await browser.close();
writeFileSync(
	`${folder}/config.json`,
	`${JSON.stringify(catalog, null, "\t")}\n`,
);

const locales = readdirSync("src/l10n/locales").map((file) =>
	file.replace(".ts", ""),
);
for (const locale of ["en", ...locales]) {
	const known = annotationsIn(locale);
	const words = names.map((name) => [name, known(name).words]);
	writeFileSync(
		`${folder}/words/${locale}.json`,
		JSON.stringify(Object.fromEntries(words)),
	);
}

const namesFolder = "content/shipped/assets/names";
for (const file of readdirSync(namesFolder)) {
	const known = annotationsIn(file.replace(".json", ""));
	const all = read(`${namesFolder}/${file}`);
	const { stickers: before } = all;
	// Those of the sections are written by hand, and others were bettered.
	const sections = Object.keys(stickers).map((name) => [name, before[name]]);
	const titles = names.map((name) => {
		const { title } = inEnglish(name);
		return [title, before[title] ?? known(name).title];
	});
	all.stickers = Object.fromEntries([...sections, ...titles]);
	writeFileSync(
		`${namesFolder}/${file}`,
		`${JSON.stringify(all, null, "\t")}\n`,
	);
}
