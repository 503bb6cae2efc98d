import type { ServerResponse } from "node:http";
import { type RawBuilder, sql } from "kysely";
import type { DocumentNews } from "../../protocol/documents.ts";
import type { OpenDatabase } from "../database/database.ts";

const channel = "documents";

/** Part of a statement that changes a document: once the change is kept, all servers tell who watches it. */
export function tellChange(path: string): RawBuilder<unknown> {
	return sql`pg_notify(${channel}, ${path})`;
}

export interface LiveDocument {
	/** By which its changes are told. */
	path: string;
	read: () => Promise<unknown>;
	/** Whether it will not change any more. */
	isLast?: (content: unknown) => boolean;
}

/** Tells phones what they watch, however many servers there are. */
export class LiveDocuments {
	readonly #watchers = new Map<string, Set<() => void>>();

	static async open(base: OpenDatabase): Promise<LiveDocuments> {
		const documents = new LiveDocuments();
		await base.listen(channel, (path) => documents.#tell(path));
		return documents;
	}

	/** Without a path some changes may have been missed. */
	#tell(path?: string): void {
		const watchers = path
			? [this.#watchers.get(path) ?? []]
			: this.#watchers.values();
		for (const changed of [...watchers].flatMap((some) => [...some])) changed();
	}

	/** Sends each of these, now and after every change, until none will change any more. */
	send(
		documents: Record<string, LiveDocument>,
		response: ServerResponse,
	): void {
		const changing = new Set(Object.keys(documents));
		let sending = Promise.resolve();
		const stops = Object.entries(documents).map(([path, document]) => {
			const changed = () => {
				sending = sending.then(async () => {
					const content = (await document.read()) ?? null;
					if (response.writableEnded) return;
					const news: DocumentNews = { path, document: content };
					response.write(`data: ${JSON.stringify(news)}\n\n`);
					if (document.isLast?.(content)) changing.delete(path);
					if (changing.size === 0) response.end();
				});
				sending.catch((error) => {
					console.error(error);
					response.destroy();
				});
			};
			return [this.#watch(document.path, changed), changed] as const;
		});
		// Proxies close what says nothing.
		const breath = setInterval(() => response.write(":\n\n"), 20_000);
		response.once("close", () => {
			clearInterval(breath);
			for (const [stop] of stops) stop();
		});
		response.writeHead(200, { "content-type": "text/event-stream" });
		for (const [, changed] of stops) changed();
	}

	#watch(path: string, changed: () => void): () => void {
		const watchers = this.#watchers.get(path) ?? new Set();
		this.#watchers.set(path, watchers.add(changed));
		return () => {
			watchers.delete(changed);
			if (watchers.size === 0) this.#watchers.delete(path);
		};
	}
}
