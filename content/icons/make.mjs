// Writes the app's icons: `node content/icons/make.mjs`.
//
// `fromTabler.tsv` gives an icon of ours a drawing of the Tabler family;
// `drawn/` holds what that family lacks, in its manner: a 24 × 24 box, lines
// with round ends, the current colour, what only gives context at 45 %.
import { execFileSync } from "node:child_process";
import { readdirSync, readFileSync, writeFileSync } from "node:fs";
import { basename } from "node:path";

// These travel with the first script; all others come when one is shown.
const atStart =
	"add back_arrow backMenu brokenImage cancel camera chevronDown chevronLeft chevronRight close crown crownA dark deleteItem done editPhoto editVideo error folder gallery home info language lightning menu more pauseButton playButton profile report search settings sparkles success templatesAppBar warning".split(
		" ",
	);

const here = import.meta.dirname;
const family = `${here}/../../node_modules/@tabler/icons/icons`;
const target = `${here}/../../src/ui/icons`;

/** @type {Map<string, string>} */
const icons = new Map();

for (const line of readFileSync(`${here}/fromTabler.tsv`, "utf8").split("\n")) {
	if (!line) continue;
	const [name, source] = line.split("\t");
	const [drawing, style = "outline"] = source.split(" ");
	const shapes = shapesOf(`${family}/${style}/${drawing}.svg`);
	icons.set(
		name,
		style === "filled"
			? `<g fill="currentColor" stroke="none">${shapes}</g>`
			: shapes,
	);
}
for (const file of readdirSync(`${here}/drawn`)) {
	const name = basename(file, ".svg");
	if (icons.has(name)) throw new Error(`Two drawings for "${name}"`);
	icons.set(name, shapesOf(`${here}/drawn/${file}`));
}

write("allIcons", [...icons.keys()].sort());
write("startIcons", atStart);
execFileSync("npx", ["biome", "format", "--write", target]);

/**
 * @param {string} module
 * @param {string[]} names
 */
function write(module, names) {
	const lines = names.map((name) => {
		const shapes = icons.get(name);
		if (!shapes) throw new Error(`No drawing for "${name}"`);
		return `\t${name}: '${shapes}',`;
	});
	writeFileSync(
		`${target}/${module}.ts`,
		`// Written by content/icons/make.mjs.\nexport const ${module} = {\n${lines.join("\n")}\n};\n`,
	);
}

/** @param {string} path */
function shapesOf(path) {
	return readFileSync(path, "utf8")
		.replace(/^[\s\S]*?<svg[^>]*>|<\/svg>\s*$/g, "")
		.replace(/<path stroke="none" d="M0 0h24v24H0z" fill="none"\s*\/>/, "")
		.replace(/\s+/g, " ")
		.replace(/ ?(\/?>) ?/g, "$1")
		.trim();
}
