import type { ServerResponse } from "node:http";
import { type RawBuilder, sql } from "kysely";
import type { OpenDatabase } from "../database/database.ts";

const channel = "documents";

/** Part of a statement that changes a document: once the change is kept, all servers tell who watches it. */
export function tellChange(path: string): RawBuilder<unknown> {
	return sql`pg_notify(${channel}, ${path})`;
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

	/** Sends what `read` gives, now and after every change, until it is the last. */
	send<T>(
		path: string,
		read: () => Promise<T>,
		isLast: (document: T) => boolean,
		response: ServerResponse,
	): void {
		let sending = Promise.resolve();
		const changed = () => {
			sending = sending.then(async () => {
				const document = await read();
				if (response.writableEnded) return;
				response.write(`data: ${JSON.stringify(document ?? null)}\n\n`);
				if (isLast(document)) response.end();
			});
			sending.catch((error) => {
				console.error(error);
				response.destroy();
			});
		};
		const watchers = this.#watchers.get(path) ?? new Set();
		this.#watchers.set(path, watchers.add(changed));
		// Proxies close what says nothing.
		const breath = setInterval(() => response.write(":\n\n"), 20_000);
		response.once("close", () => {
			clearInterval(breath);
			watchers.delete(changed);
			if (watchers.size === 0) this.#watchers.delete(path);
		});
		response.writeHead(200, { "content-type": "text/event-stream" });
		changed();
	}
}
