import type {
	EngineFiles,
	StagedFile,
} from "../../../engine/protocol/files.ts";
import { contentTypeOf } from "../../../protocol/contentTypes.ts";
import { changeFiles } from "./changeFiles.ts";
import {
	createContent,
	keepContentsAwake,
	type NewContent,
	openForWriting,
	placeOf,
	removeAbandonedContents,
	removeContent,
} from "./fileContents.ts";
import { MissingFileError } from "./fileErrors.ts";
import { type FileEntry, fileIndex } from "./fileIndex.ts";
import { checkedFile } from "./filePath.ts";
import { findEntry, loadTable, usedContents } from "./fileTable.ts";
import { type FileData, fillFile } from "./fillFile.ts";
import { findLostImports, openBytes } from "./importLocalFile.ts";
import { beginWrite } from "./writeOrder.ts";

/**
 * The app's files on this device, shared by all tabs and workers. Paths are
 * relative to `localBase` or start with it; every operation refuses others.
 *
 * A table says which path has which content. Contents are written first, under
 * names of their own, and never change; so a file is replaced whole or not at
 * all, and a copy is one more line in the table.
 */
export { localBase } from "./filePath.ts";
export { findGoneFiles, importLocalFile } from "./importLocalFile.ts";
export { listLocalFiles } from "./localFolders.ts";
export type { FileData };

/** Reads the index of all files; from then on it follows every change. */
export async function loadLocalFiles(): Promise<void> {
	await loadTable();
	await findLostImports();
	keepContentsAwake();
	removeAbandonedContents(usedContents).catch(() => {});
}

/** Size and time of the last change, answered at once. */
export function localFileInfo(
	path: string,
): Pick<FileEntry, "size" | "modified"> | undefined {
	return fileIndex.get(checkedFile(path));
}

/** Whether the file exists, answered at once; one that is refused never does. */
export function localFileExists(path: string): boolean {
	try {
		return localFileInfo(path) !== undefined;
	} catch {
		return false;
	}
}

/** Names the file's bytes: copies of a file share it. */
export function localContentOf(path: string): string | undefined {
	return fileIndex.get(checkedFile(path))?.content;
}

/** The file's content; its bytes are read only when they are used. */
export async function openLocalFile(path: string): Promise<File> {
	const entry = await findEntry(checkedFile(path));
	if (!entry) throw new MissingFileError(path);
	return openEntry(entry);
}

async function openEntry(entry: FileEntry): Promise<File> {
	const { path, modified } = entry;
	return new File(
		[await openBytes(entry)],
		path.slice(path.lastIndexOf("/") + 1),
		{
			type: contentTypeOf(path),
			lastModified: modified,
		},
	);
}

/** Writes the whole file, or leaves what was there. */
export async function writeLocalFile(
	path: string,
	data: FileData,
	onProgress?: (writtenBytes: number) => void,
): Promise<void> {
	const target = checkedFile(path);
	const began = beginWrite();
	const content = await writeContent(data, onProgress);
	await place(content, target, began);
}

/**
 * Writes what `change` makes of the file, without losing what another tab writes
 * at the same time: `change` is then asked again.
 */
export async function updateLocalFile(
	path: string,
	change: (file: File | undefined) => FileData | Promise<FileData>,
): Promise<void> {
	const target = checkedFile(path);
	for (;;) {
		const began = beginWrite();
		const entry = await findEntry(target);
		const file = entry && (await openEntry(entry));
		const content = await writeContent(await change(file));
		if (await place(content, target, began, entry?.change ?? 0)) return;
	}
}

async function writeContent(
	data: FileData,
	onProgress?: (writtenBytes: number) => void,
): Promise<NewContent> {
	const content = await createContent();
	try {
		await fillFile(await openForWriting(content), data, onProgress);
		return content;
	} catch (error) {
		await removeContent(content.name);
		throw error;
	}
}

/** Gives the path its new content, unless it has changed since `expected`. */
async function place(
	{ name, handle }: NewContent,
	path: string,
	began: number,
	expected?: number,
): Promise<boolean> {
	let placed = false;
	try {
		const { size } = await handle.getFile();
		const edits = [{ path, to: { content: name, size } }];
		placed = await changeFiles(
			began,
			async (reader) => {
				if (expected === undefined) return edits;
				const change = (await reader.get(path))?.change ?? 0;
				return change === expected ? edits : [];
			},
			path,
		);
		return placed;
	} finally {
		if (!placed) await removeContent(name);
	}
}

/** An empty file that takes the place of `path` when it is committed. */
export async function stageLocalFile(path: string): Promise<StagedFile> {
	const target = checkedFile(path);
	const content = await createContent();
	return {
		place: placeOf(content),
		commit: async () => {
			await place(content, target, beginWrite());
		},
		discard: () => removeContent(content.name),
	};
}

/** Copies at once and without using space: both names share the bytes. */
export async function copyLocalFile(from: string, to: string): Promise<void> {
	const source = checkedFile(from);
	const path = checkedFile(to);
	await changeFiles(
		beginWrite(),
		async (reader) => {
			const entry = await reader.get(source);
			if (!entry) throw new MissingFileError(from);
			return [{ path, to: entry }];
		},
		path,
	);
}

/** Removes the file; nothing happens when there is none. */
export async function deleteLocalFile(path: string): Promise<void> {
	const target = checkedFile(path);
	await changeFiles(beginWrite(), () => [{ path: target }]);
}

/** How the media engine reaches these files. */
export const engineFiles: EngineFiles = {
	open: openLocalFile,
	contentOf: async (path) =>
		localFileExists(path) ? localContentOf(path) : undefined,
	create: stageLocalFile,
};
