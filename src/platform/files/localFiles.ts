import type {
	EngineFiles,
	StagedFile,
} from "../../../engine/protocol/files.ts";

/** The app's files on this device. Paths are storage-relative or start with the base. */
export const localBase = "/data/";

export type FileData =
	Blob | BufferSource | string | ReadableStream<Uint8Array>;

const known = new Map<string, number>();

/** Reads the index of all files; everything else here waits for nothing. */
export async function loadLocalFiles(): Promise<void> {
	known.clear();
	await index(await navigator.storage.getDirectory(), "");
}

async function index(folder: FileSystemDirectoryHandle, prefix: string) {
	for await (const [name, handle] of folder.entries()) {
		if (handle.kind === "directory")
			await index(handle as FileSystemDirectoryHandle, `${prefix}${name}/`);
		else
			known.set(
				prefix + name,
				(await (handle as FileSystemFileHandle).getFile()).size,
			);
	}
}

function relative(path: string): string {
	return path.startsWith(localBase) ? path.slice(localBase.length) : path;
}

async function handleOf(
	path: string,
	create = false,
): Promise<FileSystemFileHandle> {
	const parts = relative(path).split("/").filter(Boolean);
	const name = parts.pop() as string;
	let folder = await navigator.storage.getDirectory();
	for (const part of parts)
		folder = await folder.getDirectoryHandle(part, { create });
	return folder.getFileHandle(name, { create });
}

/** Whether the file exists, answered at once. */
export function localFileExists(path: string): boolean {
	return known.has(relative(path));
}

/** The file's content; its bytes are read only when they are used. */
export async function openLocalFile(path: string): Promise<File> {
	return (await handleOf(path)).getFile();
}

/** A file beside `path` that takes its place when committed. */
export async function stageLocalFile(path: string): Promise<StagedFile> {
	const staged = `tmp/staged-${crypto.randomUUID()}`;
	const handle = await handleOf(staged, true);
	return {
		handle,
		commit: async () => {
			await writeLocalFile(path, await handle.getFile());
			await deleteLocalFile(staged);
		},
		discard: () => deleteLocalFile(staged),
	};
}

/** Writes the whole file, or leaves what was there. */
export async function writeLocalFile(
	path: string,
	data: FileData,
): Promise<void> {
	const handle = await handleOf(path, true);
	const writable = await handle.createWritable();
	if (data instanceof ReadableStream) await data.pipeTo(writable);
	else {
		await writable.write(data as Blob);
		await writable.close();
	}
	known.set(relative(path), (await handle.getFile()).size);
}

export async function copyLocalFile(from: string, to: string): Promise<void> {
	await writeLocalFile(to, await openLocalFile(from));
}

export async function deleteLocalFile(path: string): Promise<void> {
	const parts = relative(path).split("/").filter(Boolean);
	const name = parts.pop() as string;
	let folder = await navigator.storage.getDirectory();
	for (const part of parts) folder = await folder.getDirectoryHandle(part);
	await folder.removeEntry(name);
	known.delete(relative(path));
}

/** The storage-relative paths of all files below a folder, sorted by name. */
export function listLocalFiles(folder: string): string[] {
	const prefix = relative(folder).replace(/\/*$/, "/");
	return [...known.keys()].filter((path) => path.startsWith(prefix)).sort();
}

/** How the media engine reaches these files. */
export const engineFiles: EngineFiles = {
	open: openLocalFile,
	create: stageLocalFile,
};
