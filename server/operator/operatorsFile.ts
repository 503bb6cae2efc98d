import { existsSync, readFileSync, rmSync, writeFileSync } from "node:fs";
import { readFile } from "node:fs/promises";
import { join } from "node:path";

/**
 * What the operator says in a file, from the next look on. One with mistakes changes
 * nothing, also when the server starts anew, and is told once.
 */
export class OperatorsFile<Content> {
	#content: Content;
	/** As it was read last; null when there was none. */
	#text: string | null | undefined;
	readonly #path: string;
	readonly #lastGood: string;

	constructor(
		folder: string,
		private readonly name: string,
		/** What holds without the file. */
		private readonly usual: Content,
		/** Its content, or a sentence for each mistake. */
		private readonly check: (text: string) => Content | string[],
	) {
		this.#content = usual;
		this.#path = join(folder, name);
		this.#lastGood = join(folder, `last-good-${name}`);
	}

	async read(): Promise<Content> {
		let failure: string | undefined;
		const text = await readFile(this.#path, "utf8").catch((error) => {
			if (error.code === "ENOENT") return null;
			failure = `${error}`;
			return failure;
		});
		if (text !== this.#text) this.#take(text, failure);
		return this.#content;
	}

	#take(text: string | null, failure?: string): void {
		const isFirst = this.#text === undefined;
		this.#text = text;
		if (text === null) {
			this.#content = this.usual;
			rmSync(this.#lastGood, { force: true });
			return;
		}
		const found = failure ? [failure] : this.#check(text);
		if (Array.isArray(found)) {
			console.error([`${this.name} is left aside:`, ...found].join("\n  "));
			if (isFirst) this.#content = this.#kept();
			return;
		}
		this.#content = found;
		writeFileSync(this.#lastGood, text);
	}

	#check(text: string): Content | string[] {
		try {
			// Some editors put a mark before the text.
			return this.check(text.replace(/^\uFEFF/, ""));
		} catch (error) {
			return [`${error}`];
		}
	}

	/** What held before this server started. */
	#kept(): Content {
		if (!existsSync(this.#lastGood)) return this.usual;
		const found = this.#check(readFileSync(this.#lastGood, "utf8"));
		return Array.isArray(found) ? this.usual : found;
	}
}
