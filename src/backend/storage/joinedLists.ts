/**
 * Two lists of one kind that grew apart, as one: all of the first, then what only the second
 * has. Nothing where one of the files is no list, whatever else it may be.
 */
export async function joinedLists(
	first: Blob,
	second: Blob,
): Promise<string | undefined> {
	const lists = await Promise.all([first, second].map(readList));
	const entries = lists.flatMap((list) => list ?? []);
	if (lists.includes(undefined)) return undefined;
	const known = new Map(entries.map((entry) => [JSON.stringify(entry), entry]));
	return JSON.stringify([...known.values()]);
}

async function readList(file: Blob): Promise<unknown[] | undefined> {
	try {
		const stored = JSON.parse(await file.text());
		return Array.isArray(stored) ? stored : undefined;
	} catch (error) {
		if (error instanceof SyntaxError) return undefined;
		throw error;
	}
}
