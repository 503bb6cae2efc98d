import type { ServerResponse } from "node:http";
import { type RawBuilder, sql } from "kysely";
import type { Caller } from "../accounts/accounts.ts";
import type { OpenDatabase } from "../database/database.ts";
import { WatchedDocument, type Watcher } from "./watchedDocument.ts";

const channel = "documents";
/** One phone has one for each tab. */
const mostStreams = 20;
/** Thousands of phones may share a network's address; nginx leads some 28,000 here. */
const mostOfNetwork = 5000;
const mostDocuments = 50;
/** Whoever lets so many bytes wait reads no more. */
const mostWaiting = 100_000;

/** Part of a statement that changes a document: once the change is kept, all servers tell who watches it. */
export function tellChange(
	path: string | RawBuilder<string>,
): RawBuilder<unknown> {
	return sql`pg_notify(${channel}, ${path})`;
}

export interface LiveDocument {
	/** By which its changes are told. */
	path: string;
	read: () => Promise<unknown>;
	/** It says the same to everybody: one read serves them all. */
	isPublic?: boolean;
	/** Whether it will not change any more. */
	isLast?: (content: unknown) => boolean;
}

/** Tells phones what they watch, however many servers there are. */
export class LiveDocuments {
	/** By their paths; the same one may say something else to another account. */
	readonly #watched = new Map<string, Map<string, WatchedDocument>>();
	/** With the sessions that they are for. */
	readonly #open = new Map<ServerResponse, string>();
	/** How many each account has open, and each network: one alone can be many guests. */
	readonly #streams = new Map<string, number>();

	private constructor(private readonly mostOfNetwork: number) {}

	static async open(
		base: Pick<OpenDatabase, "listen">,
		most = mostOfNetwork,
	): Promise<LiveDocuments> {
		const documents = new LiveDocuments(most);
		await base.listen(channel, (path) => documents.#tell(path));
		return documents;
	}

	/** Without a path some changes may have been missed. */
	#tell(path?: string): void {
		const changed = path
			? [this.#watched.get(path)]
			: [...this.#watched.values()];
		for (const readers of changed)
			for (const document of readers?.values() ?? []) void document.readAgain();
	}

	/** Sends an account each of these, now and after every change, until none will change any more. */
	send(
		{
			id: account,
			session,
			network,
		}: Pick<Caller, "id" | "session" | "network">,
		documents: Record<string, LiveDocument>,
		response: ServerResponse,
	): void {
		const entries = Object.entries(documents);
		const ofNetwork = `all of ${network}`;
		if (
			this.#openOf(account) >= mostStreams ||
			this.#openOf(ofNetwork) >= this.mostOfNetwork ||
			entries.length > mostDocuments
		) {
			response.writeHead(429).end();
			return;
		}
		for (const whose of [account, ofNetwork]) this.#count(whose, 1);
		response.writeHead(200, {
			"content-type": "text/event-stream",
			// Else nginx keeps the news until there are many.
			"x-accel-buffering": "no",
		});
		this.#open.set(response, session);
		const write = (text: string) => {
			// Ended, it stays open as long as nobody reads its end.
			if (response.writableEnded || response.destroyed) return;
			response.write(text);
			if (response.writableLength > mostWaiting) response.destroy();
		};
		// Proxies close what says nothing.
		const breath = setInterval(() => write(":\n\n"), 20_000);
		const changing = new Set(Object.keys(documents));
		const stops = entries.map(([path, document]) =>
			this.#watch(account, document, {
				hear(content, text) {
					// A `DocumentNews`, of which most is the same for all who hear it.
					write(
						`data: {"path":${JSON.stringify(path)},"document":${text}}\n\n`,
					);
					if (document.isLast?.(content)) changing.delete(path);
					if (changing.size === 0) response.end();
				},
				// Broken off, it would look to a proxy as if the whole server had gone.
				fail: () => void response.end(),
			}),
		);
		response.once("close", () => {
			clearInterval(breath);
			for (const stop of stops) stop();
			this.#open.delete(response);
			for (const whose of [account, ofNetwork]) this.#count(whose, -1);
		});
	}

	#openOf(whose: string): number {
		return this.#streams.get(whose) ?? 0;
	}

	#count(whose: string, more: 1 | -1): void {
		const open = this.#openOf(whose) + more;
		if (open) this.#streams.set(whose, open);
		else this.#streams.delete(whose);
	}

	get sessions(): string[] {
		return [...new Set(this.#open.values())];
	}

	/** Those of these sessions, or all. */
	endStreams(sessions?: readonly string[]): void {
		for (const [response, session] of this.#open)
			if (!sessions || sessions.includes(session)) response.end();
	}

	#watch(
		account: string,
		{ path, read, isPublic }: LiveDocument,
		watcher: Watcher,
	): () => void {
		const readers = this.#watched.get(path) ?? new Map();
		this.#watched.set(path, readers);
		const reader = isPublic ? "everybody" : account;
		const document: WatchedDocument =
			readers.get(reader) ?? new WatchedDocument(read);
		readers.set(reader, document);
		document.watch(watcher);
		return () => {
			if (document.leave(watcher)) return;
			readers.delete(reader);
			if (readers.size === 0) this.#watched.delete(path);
		};
	}
}
