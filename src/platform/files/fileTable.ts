import type { DBSchema, IDBPDatabase } from "idb";
import { openDatabase } from "../database.ts";
import { DiskFullError, isDiskFull } from "./fileErrors.ts";
import { type FileChange, type FileEntry, fileIndex } from "./fileIndex.ts";

/**
 * The table that says which path has which content. A file comes, changes and
 * goes with one transaction here, so it is never seen half written.
 */
interface Tables extends DBSchema {
	files: { key: string; value: FileEntry; indexes: { content: string } };
	counters: { key: string; value: number };
}

let opened: Promise<IDBPDatabase<Tables>> | undefined;

function open(): Promise<IDBPDatabase<Tables>> {
	opened ??= openDatabase<Tables>(
		"klipora-files",
		[
			(database) => {
				const files = database.createObjectStore("files", { keyPath: "path" });
				files.createIndex("content", "content");
				database.createObjectStore("counters");
			},
		],
		() => {
			opened = undefined;
		},
	);
	return opened;
}

let channel: BroadcastChannel | undefined;

/** The channel on which tabs and workers tell each other what they changed. */
function others(): BroadcastChannel {
	if (!channel) {
		channel = new BroadcastChannel("klipora-files");
		channel.onmessage = ({ data }) => fileIndex.apply(data);
		// A tab that was closed right after a change could not tell of it.
		globalThis.document?.addEventListener("visibilitychange", () => {
			if (document.visibilityState === "visible") loadTable();
		});
	}
	return channel;
}

export async function loadTable(): Promise<void> {
	others();
	const transaction = (await open()).transaction(["files", "counters"]);
	const [entries, change] = await Promise.all([
		transaction.objectStore("files").getAll(),
		transaction.objectStore("counters").get("change"),
	]);
	fileIndex.replace(entries, change ?? 0);
}

export async function findEntry(path: string): Promise<FileEntry | undefined> {
	return (await open()).get("files", path);
}

export async function usedContents(): Promise<Set<string>> {
	const entries = await (await open()).getAll("files");
	return new Set(
		entries.filter(({ lost }) => !lost).map(({ content }) => content),
	);
}

export interface TableReader {
	get(path: string): Promise<FileEntry | undefined>;
	below(folder: string): Promise<FileEntry[]>;
	sharing(content: string): Promise<FileEntry[]>;
}

/** A path with what it becomes; without `to` it goes. */
export interface TableEdit {
	path: string;
	to?: Pick<FileEntry, "content" | "size" | "arriving" | "lost">;
}

/**
 * Makes all edits or none, and answers which contents no file uses any more.
 * `plan` sees the table as no one else can change it meanwhile; it may wait for
 * nothing but the reader. A "relaxed" edit reaches the disk with the next strict one, or
 * when the system gets to it.
 */
export async function editTable(
	plan: (reader: TableReader) => Promise<TableEdit[]> | TableEdit[],
	durability: IDBTransactionDurability = "strict",
): Promise<string[]> {
	const transaction = (await open()).transaction(
		["files", "counters"],
		"readwrite",
		{ durability },
	);
	const files = transaction.objectStore("files");
	const counters = transaction.objectStore("counters");
	const reader: TableReader = {
		get: (path) => files.get(path),
		below: (folder) =>
			files.getAll(IDBKeyRange.bound(folder, `${folder}\uffff`)),
		sharing: (content) => files.index("content").getAll(content),
	};
	const freed: string[] = [];
	let changes: FileChange[];
	try {
		// Its answer comes when everyone before has ended, so the plan knows of their edits.
		const change = ((await counters.get("change")) ?? 0) + 1;
		const edits = await plan(reader);
		const modified = Date.now();
		const before = await Promise.all(edits.map(({ path }) => files.get(path)));
		changes = edits.map(({ path, to }) => ({
			path,
			change,
			entry: to && { ...to, path, modified, change },
		}));
		const replaced = new Set(before.flatMap((entry) => entry?.content ?? []));
		await Promise.all([
			counters.put(change, "change"),
			...changes.map(({ path, entry }) =>
				entry ? files.put(entry) : files.delete(path),
			),
			...[...replaced].map(async (content) => {
				if (!(await files.index("content").count(content))) freed.push(content);
			}),
		]);
		await transaction.done;
	} catch (error) {
		transaction.done.catch(() => {});
		try {
			transaction.abort();
		} catch {
			// It has ended by itself.
		}
		const cause = transaction.error ?? error;
		throw isDiskFull(cause) ? new DiskFullError(cause) : cause;
	}
	fileIndex.apply(changes);
	others().postMessage(changes);
	return freed;
}
