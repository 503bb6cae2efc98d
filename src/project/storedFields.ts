import { logWarning } from "../platform/log/appLog.ts";

/** Reading of stored maps: each reader says which field was wrong and why. */
export type StoredMap = Record<string, unknown>;

type Kinds = {
	text: string;
	number: number;
	integer: number;
	flag: boolean;
	list: unknown[];
	map: StoredMap;
};

const isKind: { [K in keyof Kinds]: (value: unknown) => boolean } = {
	text: (value) => typeof value === "string",
	number: Number.isFinite,
	integer: Number.isInteger,
	flag: (value) => typeof value === "boolean",
	list: Array.isArray,
	map: (value) =>
		typeof value === "object" && value !== null && !Array.isArray(value),
};

/** The field, which may be missing or null; it fails when it is of another kind. */
export function optional<K extends keyof Kinds>(
	map: StoredMap,
	key: string,
	kind: K,
): Kinds[K] | undefined {
	const value = map[key] ?? undefined;
	if (value !== undefined && !isKind[kind](value))
		throw new TypeError(`"${key}" must be a ${kind}, not ${typeof value}`);
	return value as Kinds[K] | undefined;
}

export function required<K extends keyof Kinds>(
	map: StoredMap,
	key: string,
	kind: K,
): Kinds[K] {
	const value = optional(map, key, kind);
	if (value === undefined) throw new TypeError(`"${key}" is missing`);
	return value;
}

export function asMap(value: unknown): StoredMap {
	if (!isKind.map(value)) throw new TypeError("A stored entry must be a map");
	return value as StoredMap;
}

/** The maps of a list field; an empty list when it is missing. */
export function maps(map: StoredMap, key: string): StoredMap[] {
	return (optional(map, key, "list") ?? []).map(asMap);
}

/** What `read` makes of each entry: a damaged one costs itself, and none of the others. */
export function eachReadable<T>(
	entries: readonly unknown[],
	read: (entry: StoredMap) => T,
): T[] {
	return entries.flatMap((entry) => {
		try {
			return [read(asMap(entry))];
		} catch (error) {
			logWarning("A damaged entry is left out", error);
			return [];
		}
	});
}

/** The list of so many numbers, or of any length. */
export function numbersOf(value: unknown, length?: number): number[] {
	const isWhole =
		Array.isArray(value) &&
		value.every(Number.isFinite) &&
		(length === undefined || value.length === length);
	if (!isWhole) throw new TypeError("A stored list must hold numbers");
	return value;
}

/** A copy without the keys whose value is undefined. */
export function withoutAbsent<T extends object>(value: T): T {
	return Object.fromEntries(
		Object.entries(value).filter(([, field]) => field !== undefined),
	) as T;
}
