import { logWarning } from "../log/appLog.ts";
import { localFileExists, openLocalFile } from "./localFiles.ts";

/**
 * What `read` makes of the JSON in a file of the app's own; nothing where there is none, and
 * nothing of a damaged one: whoever asks finds it out anew, or does without. `read` fails for
 * all that its callers could not work with.
 */
export async function readStored<T>(
	path: string,
	read: (stored: unknown) => T,
): Promise<T | undefined> {
	if (!localFileExists(path)) return undefined;
	try {
		return storedIn(await (await openLocalFile(path)).text(), read, path);
	} catch (error) {
		// Its content has gone since, or was never stored.
		logWarning(`${path} can't be read`, error);
		return undefined;
	}
}

/** The same of a text, for whoever changes such a file. */
export function storedIn<T>(
	text: string,
	read: (stored: unknown) => T,
	name = "What was stored",
): T | undefined {
	try {
		return read(JSON.parse(text));
	} catch (error) {
		logWarning(`${name} is damaged`, error);
		return undefined;
	}
}

/**
 * A list that was stored. Of one that was cut short, or is damaged in one place, what is whole;
 * nothing of a text that is no list.
 */
export function listIn(text: string): unknown[] | undefined {
	const stored = storedIn(text, (list) => list);
	if (stored !== undefined) return Array.isArray(stored) ? stored : undefined;
	const entries = (text.match(/\{[^{}]*\}/g) ?? []).flatMap(
		(entry) => storedIn(entry, (whole) => whole) ?? [],
	);
	const isList = entries.length > 0 || /^[\s\0]*(\[|$)/.test(text);
	return isList ? entries : undefined;
}
