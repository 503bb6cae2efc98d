import type { Arguments } from "../../runtime/arguments.ts";

/** No screen has use for more of anything, and a phone couldn't show it. */
export const mostItems = 100;

/** What `read` makes of each item of a list. */
export const recordsOf = <T>(
	given: Arguments,
	key: string,
	read: (at: number) => T,
): T[] =>
	Array.from({ length: Math.min(given.length(key), mostItems) }, (_, at) =>
		read(at),
	);

/** A text of a list's item. */
export const textIn = (
	given: Arguments,
	list: string,
	at: number,
	key: string,
): string => given.text(list, at, key) ?? "";

/** Longer ones would be over at once: clocks of browsers end there. */
const longestMs = 2 ** 31 - 1;

/** In milliseconds. */
export const durationOf = (
	given: Arguments,
	key: string,
	otherwise: number,
	least = 0,
): number =>
	Math.min(Math.max(given.integer(key) ?? otherwise, least), longestMs);
