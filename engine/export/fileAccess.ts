import type { StreamTargetChunk } from "mediabunny";
import { ExportError } from "./exportError.ts";

/** A worker's direct way to the bytes of a file. The page's types leave it out. */
export interface FileAccess {
	read(buffer: Uint8Array, options: { at: number }): number;
	write(data: Uint8Array, options: { at: number }): number;
	getSize(): number;
	truncate(size: number): void;
	flush(): void;
	close(): void;
}

export function openFileAccess(
	handle: FileSystemFileHandle,
): Promise<FileAccess> {
	return (
		handle as unknown as { createSyncAccessHandle(): Promise<FileAccess> }
	).createSyncAccessHandle();
}

/** Where a film that is being made goes, piece by piece. */
export function writableTo(
	access: FileAccess,
): WritableStream<StreamTargetChunk> {
	return new WritableStream({
		write({ data, position }) {
			try {
				if (access.write(data, { at: position }) === data.length) return;
			} catch (cause) {
				throw storageFull(cause);
			}
			throw storageFull();
		},
	});
}

function storageFull(cause?: unknown): ExportError {
	return new ExportError(
		"storageFull",
		"There isn't enough free space to save this video. Free some space and try again.",
		{ cause },
	);
}
