import { updateLocalFile } from "../files/localFiles.ts";
import { dayOf, logDaySeparator } from "./logFormat.ts";

export function debugLogFilePath(): string {
	return "debug/log.txt";
}

/** So many lines of older entries stay under the newest one. */
const keptLines = 9999;
const writeDelay = 400;

let isOpen = false;
let lastDay = "";
let early: string[] = [];
let chunks: string[] = [];
let timer: ReturnType<typeof setTimeout> | undefined;
let lastWrite: Promise<void> = Promise.resolve();

/** From now on entries reach the file; those that came earlier follow with the next one. */
export function openLogFile(): void {
	isOpen = true;
	// A phone may end a page that is out of sight without another word.
	document.addEventListener("visibilitychange", () => {
		if (document.visibilityState === "hidden") void flushLogFile();
	});
}

/** Puts an entry at the head of the file, soon. Many entries cost one write. */
export function writeLogEntry(entry: string): void {
	if (!isOpen) {
		if (early.length < keptLines) early.push(entry);
		return;
	}
	const now = new Date();
	const day = dayOf(now);
	const separator = day === lastDay ? "" : logDaySeparator(now);
	lastDay = day;
	chunks.push(separator + early.join("") + entry);
	early = [];
	timer ??= setTimeout(flushLogFile, writeDelay);
}

/** Resolves when everything logged so far is in the file. */
export function flushLogFile(): Promise<void> {
	clearTimeout(timer);
	timer = undefined;
	lastWrite = lastWrite.then(writeChunks);
	return lastWrite;
}

async function writeChunks(): Promise<void> {
	const fresh = chunks;
	chunks = [];
	if (fresh.length === 0) return;
	try {
		// Other tabs write the same file.
		await updateLocalFile(debugLogFilePath(), async (file) =>
			withChunks(await textOf(file), fresh),
		);
	} catch {
		// Nobody who logs can do anything about a log that cannot be written.
	}
}

async function textOf(file: File | undefined): Promise<string> {
	if (!file) return "";
	try {
		const bytes = await file.arrayBuffer();
		return new TextDecoder("utf-8", { fatal: true }).decode(bytes);
	} catch {
		return "";
	}
}

/** The file's text after each chunk, one by one, was put at its head. */
export function withChunks(older: string, fresh: readonly string[]): string {
	const kept: string[] = [];
	let head = firstLine(older);
	for (const chunk of fresh) {
		// The same line again says nothing new.
		if (chunk.trim() === head) continue;
		kept.push(chunk);
		head = firstLine(chunk);
	}
	const newest = kept.pop() ?? "";
	const rest = kept.reverse().join("") + older;
	return newest + firstLines(rest, keptLines);
}

function firstLine(text: string): string {
	const end = text.indexOf("\n");
	return (end < 0 ? text : text.slice(0, end)).trim();
}

function firstLines(text: string, count: number): string {
	let end = -1;
	for (let line = 0; line < count; line++) {
		end = text.indexOf("\n", end + 1);
		if (end < 0) return text;
	}
	return text.slice(0, end);
}
