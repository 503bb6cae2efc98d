// Writes what the app owes to others, as the settings show it:
// `node content/licences.mjs`, again after a dependency came or went.
import { existsSync, readdirSync, readFileSync, writeFileSync } from "node:fs";
import { photos } from "./home/photos.mjs";
import { photos as templatePhotos } from "./templates/photos.mjs";

const root = `${import.meta.dirname}/..`;
/**
 * Development dependencies are not read, so what only builds or tests the app is listed only if
 * something below adds it.
 */
const { dependencies } = readJson(`${root}/package.json`);
/** With what they need themselves, which the build takes along. @type {Set<string>} */
const found = new Set();
// `find` fills `found`, so this has to run after that set exists and before the names are sorted.
for (const name of Object.keys(dependencies)) find(name);
/**
 * These two are added by name, whether or not the dependencies lead to them.
 */
const names = [...found, "@tabler/icons", "gl-transitions"].sort();

/** @type {Map<string, string[]>} */
const packagesByLicence = new Map();
for (const name of names) {
	const folder = `${root}/node_modules/${name}`;
	const { version, license, homepage, repository } = readJson(
		`${folder}/package.json`,
	);
	// Takes the first file whose name begins with "license" or "licence" in any case, such as
	// `LICENSE.md`. Without one, the declared licence and the best known source address stand in.
	const file = readdirSync(folder).find((entry) => /^licen[cs]e/i.test(entry));
	const text = file
		? readFileSync(`${folder}/${file}`, "utf8").trim()
		: `Licence: ${license}\nSource code: ${homepage ?? repository?.url ?? repository}`;
	const packages = packagesByLicence.get(text) ?? [];
	packagesByLicence.set(text, [...packages, `${name} ${version} (${license})`]);
}

/**
 * A map keeps the order of insertion, so the groups follow the alphabet by their first package.
 */
const parts = [...packagesByLicence].map(
	([text, packages]) => `${packages.join("\n")}\n\n${text}\n`,
);
// The models' weights come from packages that nobody installs.
const modelLicences = `${import.meta.dirname}/models/licences`;
for (const file of readdirSync(modelLicences).sort())
	parts.push(readFileSync(`${modelLicences}/${file}`, "utf8"));
/** @type {Record<string, { copyright: string, licence: string }>} */
const fonts = readJson(`${import.meta.dirname}/fonts/copyrights.json`);
const fontList = Object.entries(fonts).map(
	([name, { copyright, licence }]) =>
		`${name} (${licence}): ${copyright.replace(/\s+/g, " ")}`,
);
const apache = readFileSync(`${import.meta.dirname}/Apache-2.0.txt`, "utf8");

/**
 * Photos without an author are left out of the credits.
 */
const credits = [...Object.values(photos), ...Object.values(templatePhotos)]
	.filter(({ author }) => author)
	.map(({ title, author, licence }) => `“${title}” by ${author}: ${licence}`);
// Several parts of one photo may be shown.
const photographs = [...new Set(credits)];

writeFileSync(
	`${import.meta.dirname}/shipped/licences.txt`,
	`Klipora uses the work of others: fonts, icons (Tabler, and\nsome of our own drawn after them) and libraries. Thank you.\n\nThe music is played on the MuseScore General soundfont (S. Christian Collins,\nMichael Cowgill, Frank Wen and others, MIT) and, like the sound effects, with\nrecordings that their makers gave to everybody: the samples of Sonic Pi and UI SFX.\nRain, thunder, stream, laughter and heartbeat are made from recordings in the\nFluid soundfont (Copyright © 2000-2002, 2008 Frank Wen, MIT), cheering from one\nthat TuxMath's makers gave to everybody.\n\nThe films on the home screen, those of templates and tools, and the tiles of filters and\neffects, move, colour and combine these photographs:\n\n${photographs.join("\n")}\n\nThe fonts for texts are made from these:\n\n${fontList.join("\n")}\n\n${"=".repeat(72)}\n\nApache-2.0\n\n${apache}\n${"=".repeat(72)}\n\n${parts.join(`\n${"=".repeat(72)}\n\n`)}`,
);

/** @param {string} name */
function find(name) {
	const file = `${root}/node_modules/${name}/package.json`;
	// Asking `found` first ends the walk where packages need each other in a circle. A name that
	// has no folder directly below `node_modules` is passed over without an error.
	if (found.has(name) || !existsSync(file)) return;
	found.add(name);
	for (const needed of Object.keys(readJson(file).dependencies ?? {}))
		find(needed);
}

/** @param {string} path */
function readJson(path) {
	return JSON.parse(readFileSync(path, "utf8"));
}
