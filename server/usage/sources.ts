import { readFile } from "node:fs/promises";
import { SourceMap, type SourceMapPayload } from "node:module";
import { basename, join } from "node:path";

const mostMaps = 6;

/** Tells what stands in our sources at places of the built app. */
export class Sources {
	readonly #maps = new Map<string, Promise<SourceMap | undefined>>();

	constructor(
		/** The built app; its maps are for nobody but us. */
		private readonly folder: string | undefined,
	) {}

	/** "src/home/HomeBar.tsx:12:5  the line"; the place itself where its version is gone. */
	async read(frame: string): Promise<string> {
		const [file = "", line, column] = frame.split(":");
		const map = await this.#mapOf(file);
		const entry = map?.findEntry(Number(line) - 1, Number(column) - 1);
		if (!map || !entry || !("originalSource" in entry)) return frame;
		const { originalSource, originalLine, originalColumn } = entry;
		const { sources, sourcesContent } = map.payload;
		const text = sourcesContent?.[sources.indexOf(originalSource)] ?? "";
		const source = originalSource.replace(/^(file:\/\/|\.\.?\/)+/, "");
		const place = `${source}:${originalLine + 1}:${originalColumn + 1}`;
		return `${place}  ${text.split("\n")[originalLine]?.trim() ?? ""}`.trim();
	}

	#mapOf(file: string): Promise<SourceMap | undefined> {
		const known = this.#maps.get(file);
		if (known) return known;
		const [oldest] = this.#maps.keys();
		if (oldest && this.#maps.size >= mostMaps) this.#maps.delete(oldest);
		const path = join(this.folder ?? "", ".maps", `${basename(file)}.map`);
		const map = readFile(path, "utf8").then(
			(text) => new SourceMap(JSON.parse(text) as SourceMapPayload),
			() => undefined,
		);
		this.#maps.set(file, map);
		return map;
	}
}
