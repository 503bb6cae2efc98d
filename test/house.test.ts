import { readdirSync, readFileSync } from "node:fs";
import { dirname, join } from "node:path";
import { expect, test } from "vitest";

const guide = readFileSync("docs/house.md", "utf8");
const names = (text = "") =>
	Array.from(text.matchAll(/`([^`\n]+)`/g), ([, name]) => name as string);

const skipped = new Set(["node_modules", "dist", "data", "shipped"]);
const filesIn = (folder: string): string[] =>
	readdirSync(folder, { withFileTypes: true }).flatMap((entry) => {
		if (entry.name.startsWith(".") || skipped.has(entry.name)) return [];
		const path = join(folder, entry.name);
		return entry.isDirectory() ? filesIn(path) : path;
	});
const files = filesIn(".");

/** The folders of a table in the guide, row by row. */
function rowsFrom(first: string, within: string): string[][] {
	const start = guide.indexOf(`\n| \`${first}\``) + 1;
	const table = guide.slice(start, guide.indexOf("\n\n", start));
	return table
		.split("\n")
		.map((row) => names(row.split("|")[1]).map((name) => join(within, name)));
}

test.each([
	["src/agent", ""],
	["preview", "src/editor/video"],
])(
	"the folders from %s on import only from those below them",
	(first, within) => {
		const rows = rowsFrom(first, within);
		const rowOf = (path: string) =>
			rows.findIndex((row) =>
				row.some((folder) => path.startsWith(`${folder}/`)),
			);
		const upwards = files.flatMap((file) => {
			const row = rowOf(file);
			if (row < 0 || !/^[^.]+\.tsx?$/.test(file)) return [];
			return Array.from(
				readFileSync(file, "utf8").matchAll(/(?:from|import\() ?"(\.[^"]+)"/g),
				([, path]) => join(dirname(file), path as string),
			)
				.filter((path) => rowOf(path) >= 0 && rowOf(path) < row)
				.map((path) => `${file} imports ${path}`);
		});
		// How tools are declared is all that the session knows of them.
		expect(upwards.filter((it) => !it.endsWith("/tools/tool.ts"))).toEqual([]);
		expect(rows.length).toBeGreaterThan(9);
	},
);

test("the guide names only files that there are", () => {
	const named = names(guide).filter((name) =>
		/^[\w/.-]+\w\.(tsx?|mjs|py)$/.test(name),
	);
	const missing = named.filter(
		(name) => !files.some((file) => `/${file}`.endsWith(`/${name}`)),
	);
	expect(missing).toEqual([]);
	expect(named.length).toBeGreaterThan(100);
});
