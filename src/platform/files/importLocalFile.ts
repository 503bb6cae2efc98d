import { changeFiles } from "./changeFiles.ts";
import {
	createContent,
	findAbandoned,
	hasContent,
	listContents,
	type NewContent,
	openContent,
	openForWriting,
	removeContent,
} from "./fileContents.ts";
import { DiskFullError, MissingFileError } from "./fileErrors.ts";
import { type FileEntry, fileIndex } from "./fileIndex.ts";
import { checkedFile, checkedFolder } from "./filePath.ts";
import { editTable, usedContents } from "./fileTable.ts";
import { fillFile } from "./fillFile.ts";
import { beginWrite } from "./writeOrder.ts";

/** How often a copy that has no room looks for some. */
const retryMs = 2000;

/** What the user picked, by the content that it is being copied into. */
const picked = new Map<string, Blob>();

/** For whoever wants to know how a copy is getting on. */
interface ImportWatcher {
	onProgress?(writtenBytes: number): void;
	/** There is no room for it. It goes on by itself when there is. */
	onNoRoom?(): void;
}

/**
 * Puts a file that the user picked under `path`, where it can be read, copied and
 * edited at once, however large it is. `stored` resolves when its bytes have been
 * copied; until then they are gone with the page. When the file can't be read to its
 * end, `stored` fails and the path counts as lost.
 */
export async function importLocalFile(
	path: string,
	file: File,
	watcher: ImportWatcher = {},
): Promise<{ stored: Promise<void> }> {
	const target = checkedFile(path);
	const began = beginWrite();
	const content = await createContent();
	const { name } = content;
	picked.set(name, file);
	const to = { content: name, size: file.size, arriving: file.name };
	await changeFiles(began, () => [{ path: target, to }], target);
	return { stored: store(content, file, watcher) };
}

async function store(
	created: NewContent,
	file: File,
	{ onProgress, onNoRoom }: ImportWatcher,
): Promise<void> {
	const { name: content } = created;
	// The file may be deleted meanwhile: then nobody misses it.
	const isWanted = async () => (await usedContents()).has(content);
	const changeAll = (to: Partial<FileEntry>) =>
		editTable(async (reader) =>
			(await reader.sharing(content)).map(({ path, size }) => ({
				path,
				to: { content, size, ...to },
			})),
		);
	const copy = async () => {
		await fillFile(await openForWriting(created), file, onProgress);
		await changeAll({});
	};
	try {
		for (;;) {
			const failure = await copy().then(
				() => undefined,
				(error) => error,
			);
			if (!failure || !(await isWanted())) break;
			if (!(failure instanceof DiskFullError)) {
				await changeAll({ arriving: file.name, lost: true });
				throw failure;
			}
			onNoRoom?.();
			await whenThereMayBeRoom(file.size);
		}
	} finally {
		picked.delete(content);
		if (!(await isWanted())) await removeContent(content);
	}
}

async function whenThereMayBeRoom(bytes: number): Promise<void> {
	for (;;) {
		await new Promise((resolve) => setTimeout(resolve, retryMs));
		const { quota, usage = 0 } = await navigator.storage.estimate();
		if (quota === undefined || quota - usage > bytes) return;
	}
}

/** The bytes of a file, wherever they are now. */
export async function openBytes(entry: FileEntry): Promise<Blob> {
	const file = picked.get(entry.content);
	if (file) return file;
	try {
		if (!isArriving(entry)) return await openContent(entry.content);
	} catch {
		// It has been deleted since.
	}
	throw new MissingFileError(entry.path);
}

/** Finds the files whose page ended before their bytes had been copied. */
export async function findLostImports(): Promise<void> {
	const arriving = fileIndex.below("").filter(isArriving);
	if (arriving.length === 0) return;
	const isAbandoned = await findAbandoned();
	await changeFiles(beginWrite(), async (reader) => {
		const now = await Promise.all(arriving.map(({ path }) => reader.get(path)));
		return now.flatMap((entry) =>
			entry && isArriving(entry) && isAbandoned(entry.content)
				? { path: entry.path, to: { ...entry, lost: true } }
				: [],
		);
	});
}

/**
 * Finds files below a folder whose bytes are gone, because a browser has cleared up or a disk is
 * broken: they are lost like those that never came in whole.
 */
export async function findGoneFiles(folder: string): Promise<void> {
	// In this order: whatever the table names has been written by then.
	const entries = fileIndex
		.below(checkedFolder(folder))
		.filter((entry) => !isArriving(entry));
	const there = new Set(await listContents());
	const gone = new Set<string>();
	for (const { content } of entries)
		if (!there.has(content) && !(await hasContent(content))) gone.add(content);
	if (gone.size === 0) return;
	await changeFiles(beginWrite(), async (reader) => {
		const all = await Promise.all(entries.map(({ path }) => reader.get(path)));
		return all.flatMap((entry) => {
			if (!entry || !gone.has(entry.content)) return [];
			const name = entry.path.slice(entry.path.lastIndexOf("/") + 1);
			return {
				path: entry.path,
				to: { ...entry, arriving: name, lost: true as const },
			};
		});
	});
}

const isArriving = ({ arriving }: FileEntry) => arriving !== undefined;
