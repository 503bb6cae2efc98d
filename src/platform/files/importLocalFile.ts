import { changeFiles } from "./changeFiles.ts";
import {
	createContent,
	findAbandoned,
	openContent,
	removeContent,
} from "./fileContents.ts";
import { MissingFileError } from "./fileErrors.ts";
import { type FileEntry, fileIndex } from "./fileIndex.ts";
import { checkedFile } from "./filePath.ts";
import { editTable, usedContents } from "./fileTable.ts";
import { fillFile } from "./fillFile.ts";
import { beginWrite } from "./writeOrder.ts";

/** What the user picked, by the content that it is being copied into. */
const picked = new Map<string, Blob>();

/**
 * Puts a file that the user picked under `path`, where it can be read, copied and
 * edited at once, however large it is. `stored` resolves when its bytes have been
 * copied; until then they are gone with the page. When they can't be copied, it
 * fails, and the file stays readable as long as the page.
 */
export async function importLocalFile(
	path: string,
	file: Blob,
	onProgress?: (writtenBytes: number) => void,
): Promise<{ stored: Promise<void> }> {
	const target = checkedFile(path);
	const began = beginWrite();
	const { name, handle } = await createContent();
	picked.set(name, file);
	const to = { content: name, size: file.size, arriving: true } as const;
	await changeFiles(began, () => [{ path: target, to }]);
	return { stored: store(name, handle, file, onProgress) };
}

async function store(
	content: string,
	handle: FileSystemFileHandle,
	file: Blob,
	onProgress?: (writtenBytes: number) => void,
): Promise<void> {
	let failure: unknown;
	try {
		await fillFile(handle, file, onProgress);
		await editTable(async (reader) =>
			(await reader.sharing(content)).map(({ path, size }) => ({
				path,
				to: { content, size },
			})),
		);
	} catch (error) {
		failure = error;
	}
	// The file may have been deleted meanwhile: then nobody misses it.
	const isWanted = (await usedContents()).has(content);
	if (isWanted && failure) throw failure;
	picked.delete(content);
	if (!isWanted) await removeContent(content);
}

/** The bytes of a file, wherever they are now. */
export async function openBytes(entry: FileEntry): Promise<Blob> {
	const file = picked.get(entry.content);
	if (file) return file;
	try {
		if (!entry.arriving) return await openContent(entry.content);
	} catch {
		// It has been deleted since.
	}
	throw new MissingFileError(entry.path);
}

/** Forgets files whose page ended before their bytes had been copied. */
export async function removeLostImports(): Promise<void> {
	const arriving = fileIndex.below("").filter((entry) => entry.arriving);
	if (arriving.length === 0) return;
	const isAbandoned = await findAbandoned();
	await changeFiles(beginWrite(), async (reader) => {
		const now = await Promise.all(arriving.map(({ path }) => reader.get(path)));
		return now.flatMap((entry) =>
			entry?.arriving && isAbandoned(entry.content) ? { path: entry.path } : [],
		);
	});
}
