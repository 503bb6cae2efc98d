export interface FolderItem {
	name: string;
	/** A folder's ends in "/". */
	path: string;
	isFolder: boolean;
}

/** What lies right in a folder, by the paths of all that lies below it. */
export function folderItems(
	folder: string,
	paths: readonly string[],
): FolderItem[] {
	const names = new Set(
		paths.map((path) => /^[^/]+\/?/.exec(path.slice(folder.length))?.[0] ?? ""),
	);
	return [...names]
		.map((name) => ({
			name: name.replace("/", ""),
			path: folder + name,
			isFolder: name.endsWith("/"),
		}))
		.sort(compareItems);
}

/** Folders first; names that begin with numbers by these. */
function compareItems(a: FolderItem, b: FolderItem): number {
	if (a.isFolder !== b.isFolder) return a.isFolder ? -1 : 1;
	const [numberA, numberB] = [a, b].map(({ name }) => {
		const start = name.split(".")[0] ?? "";
		return /^[+-]?\d+$/.test(start) ? Number(start) : Number.NaN;
	}) as [number, number];
	const byNumber = numberA - numberB;
	return byNumber || (a.name < b.name ? -1 : 1);
}
