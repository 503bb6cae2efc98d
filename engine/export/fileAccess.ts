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
