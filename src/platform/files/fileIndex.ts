export interface FileEntry {
	path: string;
	/** Names the stored bytes; copies of a file share them. */
	content: string;
	/**
	 * What the user calls the file whose bytes are still being copied; only the page that
	 * does so has them.
	 */
	arriving?: string;
	/** That copy has ended before its end: only the user can bring the bytes again. */
	lost?: true;
	size: number;
	modified: number;
	/** Counts all changes of all files, so that a late message never undoes a newer one. */
	change: number;
}

export interface FileChange {
	path: string;
	change: number;
	/** Absent when the path is gone. */
	entry?: FileEntry;
}

type Watcher = (path: string, exists: boolean) => void;

/** The change has been made: a watcher's mistake must not look like its failure. */
function tell(watcher: Watcher, path: string, exists: boolean): void {
	try {
		watcher(path, exists);
	} catch (error) {
		reportError(error);
	}
}

function sortedBelow(
	folder: string,
	entries: ReadonlyMap<string, FileEntry>,
): FileEntry[] {
	return [...entries.values()]
		.filter(({ path }) => path.startsWith(folder))
		.sort((a, b) => (a.path < b.path ? -1 : 1));
}

/** What is stored where, in memory, so that it answers at once. */
class FileIndex {
	#entries = new Map<string, FileEntry>();
	#lost = new Map<string, FileEntry>();
	#changes = new Map<string, number>();
	#watchers = new Set<{ folder: string; watcher: Watcher }>();

	get(path: string): FileEntry | undefined {
		return this.#entries.get(path);
	}

	/** Everything below a folder, sorted by path. */
	below(folder: string): FileEntry[] {
		return sortedBelow(folder, this.#entries);
	}

	/** What would be below a folder if it had been copied to its end. */
	lostBelow(folder: string): FileEntry[] {
		return sortedBelow(folder, this.#lost);
	}

	hasFolder(folder: string): boolean {
		for (const path of this.#entries.keys())
			if (path.startsWith(folder)) return true;
		return false;
	}

	apply(changes: FileChange[]): void {
		const news = changes.filter(({ path, change, entry }) => {
			if ((this.#changes.get(path) ?? 0) >= change) return false;
			this.#changes.set(path, change);
			const wasLost = this.#lost.delete(path);
			if (entry && !entry.lost) {
				this.#entries.set(path, entry);
				return true;
			}
			if (entry) this.#lost.set(path, entry);
			return this.#entries.delete(path) || wasLost;
		});
		for (const { watcher, folder } of [...this.#watchers])
			for (const { path, entry } of news)
				if (path.startsWith(folder))
					tell(watcher, path, entry !== undefined && !entry.lost);
	}

	/** Takes over all entries as they were after the given change. */
	replace(entries: FileEntry[], change: number): void {
		const there = new Set(entries.map(({ path }) => path));
		const known = [...this.#entries.keys(), ...this.#lost.keys()];
		const gone = known.filter((path) => !there.has(path));
		this.apply([
			...entries.map((entry) => ({ ...entry, entry })),
			...gone.map((path) => ({ path, change })),
		]);
	}

	watch(folder: string, watcher: Watcher): () => void {
		const watching = { folder, watcher };
		this.#watchers.add(watching);
		return () => this.#watchers.delete(watching);
	}
}

export const fileIndex = new FileIndex();
