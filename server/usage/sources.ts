import { tmpdir } from "node:os";
import { runOwnProgram } from "../jobs/runProgram.ts";
import { logFault } from "../outages.ts";

/** The same places are told of again and again. */
const mostKnown = 5000;
/** More than that at once nobody tells who means well. */
const mostAtOnce = 1000;
const longestMs = 60_000;

/**
 * Tells what stands in our sources at places of the built app. To read its maps takes long and
 * much memory: a program does that beside the server, for all who wait together.
 */
export class Sources {
	readonly #known = new Map<string, string>();
	#next = new Set<string>();
	#reading = Promise.resolve();

	constructor(
		/** The built app; its maps are for nobody but us. */
		private readonly folder: string | undefined,
	) {}

	/** "src/home/HomeBar.tsx:12:5  the line" for each; the place itself where its version is gone. */
	async read(places: readonly string[]): Promise<string[]> {
		const unknown = places.filter((place) => !this.#known.has(place));
		if (this.folder && unknown.length) {
			if (this.#next.size === 0)
				this.#reading = this.#reading.then(() => this.#readNext());
			for (const place of unknown)
				if (this.#next.size < mostAtOnce) this.#next.add(place);
			await this.#reading;
		}
		return places.map((place) => this.#known.get(place) ?? place);
	}

	async #readNext(): Promise<void> {
		const places = [...this.#next];
		this.#next = new Set();
		const found = [...places];
		await runOwnProgram(
			"readSources",
			[this.folder as string, ...places],
			{
				folder: tmpdir(),
				signal: AbortSignal.timeout(longestMs),
				niceness: 19,
			},
			(line) => {
				const [, at = "", place = ""] = /^(\d+) (.*)$/.exec(line) ?? [];
				found[Number(at)] = place;
			},
		).catch(logFault);
		for (const [at, place] of places.entries())
			this.#known.set(place, found[at] as string);
		for (const place of this.#known.keys()) {
			if (this.#known.size <= mostKnown) break;
			this.#known.delete(place);
		}
	}
}
