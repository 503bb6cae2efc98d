/*
 * Answers requests for known page names with Markdown. Each request looks into the operator's
 * folder anew, so changed files show without a restart, and falls back to the texts that are
 * loaded with the code. The address carries the language bare behind the question mark, as in
 * `help?de`.
 */
import { readFile } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { join } from "node:path";
import { type PageName, pageNames, pagesPath } from "../../protocol/pages.ts";
import type { Room } from "../rooms.ts";
import type { Settings } from "../settings.ts";

const ours = import.meta.glob<string>("./ours/*.md", {
	query: "?raw",
	import: "default",
	eager: true,
});

/**
 * Help and the small print: files of the operator's in `data/pages`, such as
 * `privacy-policy.md`, or `privacy-policy.de.md` for a language; else ours.
 */
export class Pages implements Room {
	readonly addresses = {
		[pagesPath]: (request: IncomingMessage, response: ServerResponse) =>
			this.#answer(request, response),
	};

	constructor(
		private readonly settings: Pick<Settings, "folder" | "mailSender">,
	) {}

	async #answer(
		request: IncomingMessage,
		response: ServerResponse,
	): Promise<void> {
		const [path = "", language = ""] =
			request.url?.slice(pagesPath.length).split("?") ?? [];
		const name = pageNames.find((name) => name === path);
		if (!name) return void response.writeHead(404).end();
		const text = await this.#read(name, language);
		const mail = /[^\s<]+@[^\s>]+/.exec(this.settings.mailSender)?.[0] ?? "";
		response
			.writeHead(200, {
				"content-type": "text/markdown; charset=utf-8",
				"cache-control": "no-cache",
			})
			.end(text.replaceAll("{mail}", mail));
	}

	async #read(name: PageName, language: string): Promise<string> {
		const own = (file: string) =>
			readFile(join(this.settings.folder, "pages", file), "utf8").catch(
				() => undefined,
			);
		// Only letters and hyphens may become part of a file name; anything else reads the page
		// without a language.
		const isTag = /^[a-zA-Z-]{2,12}$/.test(language);
		// "zh-Hans" reads what is written for "zh", too.
		const tags = isTag ? [`.${language}`, `.${language.split("-")[0]}`] : [];
		const files = [...tags, ""].map((tag) => `${name}${tag}.md`);
		// The operator's general page goes before a built-in one in the reader's language. An
		// empty file counts as missing.
		for (const file of files) {
			const text = await own(file);
			if (text) return text;
		}
		return files.map((file) => ours[`./ours/${file}`]).find(Boolean) ?? "";
	}
}
