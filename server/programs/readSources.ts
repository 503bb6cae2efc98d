// Tells what stands in our sources at places of the built app, such as "built/home.js:1:20": a
// line for each, "0 src/home/HomeBar.tsx:12:5  the line", where that is known.
import { readFileSync } from "node:fs";
import { SourceMap } from "node:module";
import { basename, join } from "node:path";

const [folder = "", ...places] = process.argv.slice(2);

// One map after the other: all of them would fill the memory.
for (const file of new Set(places.map(fileOf))) {
	const map = mapOf(file);
	for (const [at, place] of places.entries()) {
		if (!map || fileOf(place) !== file) continue;
		const [, line, column] = place.split(":");
		const entry = map.findEntry(Number(line) - 1, Number(column) - 1);
		// What the build has written itself comes from no source.
		if (!("originalSource" in entry)) continue;
		const { originalSource, originalLine, originalColumn } = entry;
		if (!originalSource) continue;
		const { sources, sourcesContent } = map.payload;
		const text = sourcesContent?.[sources.indexOf(originalSource)] ?? "";
		const source = originalSource.replace(/^(file:\/\/|\.\.?\/)+/, "");
		const origin = `${source}:${originalLine + 1}:${originalColumn + 1}`;
		const said = text.split("\n")[originalLine]?.trim() ?? "";
		console.log(`${at} ${origin}  ${said}`.trim());
	}
}

function fileOf(place: string): string {
	return place.slice(0, place.indexOf(":"));
}

/** Nothing where its version is gone. */
function mapOf(file: string): SourceMap | undefined {
	const path = join(folder, ".maps", `${basename(file)}.map`);
	try {
		return new SourceMap(JSON.parse(readFileSync(path, "utf8")));
	} catch {
		return undefined;
	}
}
