/** A worker's direct way to the bytes of a file. The page's types leave it out. */
export interface FileAccess {
	read(buffer: Uint8Array, options: { at: number }): number;
	write(data: Uint8Array, options: { at: number }): number;
	getSize(): number;
	truncate(size: number): void;
	flush(): void;
	close(): void;
}

/** Of one of the site's private files, by its place there: Safari can't send handles to workers. */
export async function openFileAccess(place: string): Promise<FileAccess> {
	const handle = (await handleAt(place)) as unknown as {
		createSyncAccessHandle(): Promise<FileAccess>;
	};
	return handle.createSyncAccessHandle();
}

export async function handleAt(place: string): Promise<FileSystemFileHandle> {
	const folders = place.split("/");
	const name = folders.pop() as string;
	let folder = await navigator.storage.getDirectory();
	for (const each of folders) folder = await folder.getDirectoryHandle(each);
	return folder.getFileHandle(name);
}
