// Writes the app's icons: `node content/icons/make.mjs`.
//
// `fromTabler.tsv` gives an icon of ours a drawing of the Tabler family;
// `drawn/` holds what that family lacks, in its manner: a 24 × 24 box, lines
// with round ends, no size and no colour of their own. Both end up in `svg/`.
import {
	mkdirSync,
	readdirSync,
	readFileSync,
	rmSync,
	writeFileSync,
} from "node:fs";
import { basename } from "node:path";

const here = import.meta.dirname;
const family = `${here}/../../node_modules/@tabler/icons/icons`;
const frame = {
	outline:
		'fill="none" stroke="currentColor" stroke-width="1.75" stroke-linecap="round" stroke-linejoin="round"',
	filled: 'fill="currentColor"',
};

/** @type {Map<string, string>} */
const drawings = new Map();

for (const line of readFileSync(`${here}/fromTabler.tsv`, "utf8").split("\n")) {
	if (!line) continue;
	const [name, source] = line.split("\t");
	const [drawing, style = "outline"] = source.split(" ");
	const svg = readFileSync(`${family}/${style}/${drawing}.svg`, "utf8");
	drawings.set(name, pack(shapesOf(svg), frame[style]));
}
for (const file of readdirSync(`${here}/drawn`)) {
	const name = basename(file, ".svg");
	if (drawings.has(name)) throw new Error(`Two drawings for "${name}"`);
	const svg = readFileSync(`${here}/drawn/${file}`, "utf8");
	const viewBox = svg.match(/viewBox="([^"]+)"/)?.[1];
	drawings.set(name, pack(shapesOf(svg), frame.outline, viewBox));
}

mkdirSync(`${here}/svg`, { recursive: true });
const names = [...drawings.keys()].sort();
for (const name of names)
	writeFileSync(`${here}/svg/${name}.svg`, `${drawings.get(name)}\n`);
for (const file of readdirSync(`${here}/svg`))
	if (!drawings.has(basename(file, ".svg"))) rmSync(`${here}/svg/${file}`);
writeFileSync(
	`${here}/../../src/ui/icons/iconName.ts`,
	`// Written by content/icons/make.mjs.\nexport type IconName =\n${names
		.map((name) => `\t| "${name}"`)
		.join("\n")};\n`,
);
console.log(`${names.length} icons`);

/** @param {string} svg */
function shapesOf(svg) {
	return svg
		.replace(/^[\s\S]*?<svg[^>]*>|<\/svg>\s*$/g, "")
		.replace(/<path stroke="none" d="M0 0h24v24H0z" fill="none"\s*\/>/, "")
		.replace(/<!--[\s\S]*?-->/g, "")
		.replace(/\s+/g, " ")
		.replace(/ ?\/> ?/g, "/>")
		.trim();
}

/**
 * @param {string} shapes
 * @param {string} frame
 */
function pack(shapes, frame, viewBox = "0 0 24 24") {
	return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}" ${frame}>${shapes}</svg>`;
}
