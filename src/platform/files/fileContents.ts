import { DiskFullError, isDiskFull, NoStorageError } from "./fileErrors.ts";
import { writeInWorker } from "./writeInWorker.ts";

/**
 * The bytes of the app's files, each under a name that is used once. Bytes are
 * written in full before the table of files names them, and never changed.
 */
const folderName = "contents";
let folder: Promise<FileSystemDirectoryHandle> | undefined;

function contents(): Promise<FileSystemDirectoryHandle> {
	folder ??= (async () => {
		try {
			const root = await navigator.storage.getDirectory();
			return await root.getDirectoryHandle(folderName, { create: true });
		} catch (error) {
			// The next file may get through.
			folder = undefined;
			throw isDiskFull(error) ? error : new NoStorageError(error);
		}
	})();
	return folder;
}

/**
 * Chromium's private windows forget all files once nothing has looked for one in ten minutes:
 * this looks for them as long as the window is open.
 */
export function keepContentsAwake(): void {
	const look = async () => {
		const root = await navigator.storage.getDirectory();
		await root.getDirectoryHandle(folderName);
	};
	setInterval(() => look().catch(() => {}), 4 * 60_000);
}

/** Whether this window keeps files at all. */
export const keepsFiles = (): Promise<boolean> =>
	contents().then(
		() => true,
		(error) => !(error instanceof NoStorageError),
	);

/**
 * Names of contents begin with who writes them. The writer holds a lock of that
 * name for as long as it lives, so that the others know what was left behind.
 */
const writer = crypto.randomUUID();
const writerLock = "klipora-writer ";
let alive: Promise<void> | undefined;
let written = 0;

function holdWriterLock(): Promise<void> {
	alive ??= new Promise((held) => {
		navigator.locks.request(writerLock + writer, () => {
			held();
			return new Promise(() => {});
		});
	});
	return alive;
}

export interface NewContent {
	name: string;
	handle: FileSystemFileHandle;
}

export async function createContent(): Promise<NewContent> {
	await holdWriterLock();
	const name = `${writer}.${++written}`;
	try {
		const handle = await (await contents()).getFileHandle(name, {
			create: true,
		});
		return { name, handle };
	} catch (error) {
		throw isDiskFull(error) ? new DiskFullError(error) : error;
	}
}

/** By which the engine's workers find it. */
export const placeOf = ({ name }: NewContent) => `${folderName}/${name}`;

/** What is written is there once the stream is closed. */
export function openForWriting(content: NewContent): Promise<WritableStream> {
	const { handle } = content;
	return "createWritable" in handle
		? handle.createWritable()
		: writeInWorker(placeOf(content));
}

export async function openContent(name: string): Promise<File> {
	return (await (await contents()).getFileHandle(name)).getFile();
}

export async function listContents(): Promise<string[]> {
	const names: string[] = [];
	for await (const name of (await contents()).keys()) names.push(name);
	return names;
}

/** False only where the browser is sure of it. */
export const hasContent = (name: string): Promise<boolean> =>
	openContent(name).then(
		() => true,
		(error) => error.name !== "NotFoundError",
	);

export async function removeContent(name: string): Promise<void> {
	// The browser lets go of a file a moment after it was closed. One that stays
	// in use goes at the next start.
	for (const waitMs of [0, 10, 100]) {
		if (waitMs) await new Promise((resolve) => setTimeout(resolve, waitMs));
		try {
			await (await contents()).removeEntry(name);
			return;
		} catch (error) {
			if ((error as Error).name === "NotFoundError") return;
		}
	}
}

/** Removes what pages and workers that have ended wrote and no file uses. */
export async function removeAbandonedContents(
	usedContents: () => Promise<Set<string>>,
): Promise<void> {
	// In this order: whoever is not alive by then has made its last entry.
	const names = await listContents();
	const isAbandoned = await findAbandoned();
	const used = await usedContents();
	for (const name of names)
		if (!used.has(name) && isAbandoned(name)) await removeContent(name);
}

/** Tells of a content whether another tab wrote it, and is still open. */
export async function findOthers(): Promise<(content: string) => boolean> {
	const isAbandoned = await findAbandoned();
	return (content) => !content.startsWith(writer) && !isAbandoned(content);
}

/** Tells of a content whether the page or worker that wrote it has ended. */
export async function findAbandoned(): Promise<(content: string) => boolean> {
	const { held = [] } = await navigator.locks.query();
	const living = new Set(held.map(({ name }) => name));
	return (content) =>
		!living.has(writerLock + content.slice(0, content.indexOf(".")));
}
