import { listIn } from "../../platform/files/readStored.ts";

/**
 * Two lists of one kind that grew apart, as one: all of the first, then what only the second
 * has, also where one of them is damaged. Nothing where one of the files is no list.
 */
export async function joinedLists(
	first: Blob,
	second: Blob,
): Promise<string | undefined> {
	const texts = await Promise.all([first.text(), second.text()]);
	const lists = texts.map(listIn);
	if (lists.includes(undefined)) return undefined;
	const entries = lists.flatMap((list) => list ?? []);
	const known = new Map(entries.map((entry) => [JSON.stringify(entry), entry]));
	return JSON.stringify([...known.values()]);
}
