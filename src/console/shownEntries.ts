import type { LogEntry } from "../platform/log/logEntries.ts";

/** What an entry can be, by the mark in its text, and in which colour it is shown. */
export const logKinds = {
	Debug: { mark: "<D>", color: "#9e9e9e" },
	Info: { mark: "<I>", color: "#4caf50" },
	Warning: { mark: "<W>", color: "#ffeb3b" },
	Error: { mark: "<E>", color: "#cf6679" },
	Native: { mark: "[C++]", color: "#00bcd4" },
} as const;

export type LogKind = keyof typeof logKinds;

const levels = ["Debug", "Info", "Warning", "Error"] as const;

/** The entries that pass the filter, in their order. */
export function shownEntries(
	entries: readonly LogEntry[],
	hidden: ReadonlySet<LogKind>,
	query: string,
): LogEntry[] {
	const wanted = query.toLowerCase();
	return entries.filter(({ text }) => {
		const marked = levels.filter((level) =>
			text.includes(logKinds[level].mark),
		);
		if (marked.some((level) => hidden.has(level))) return false;
		const isNative = !marked.length && text.includes(logKinds.Native.mark);
		if (isNative && hidden.has("Native")) return false;
		return text.toLowerCase().includes(wanted);
	});
}

export function colorOf({ text }: LogEntry): string | undefined {
	const kinds = ["Error", "Warning", "Info", "Native"] as const;
	const kind = kinds.find((kind) => text.includes(logKinds[kind].mark));
	return kind && logKinds[kind].color;
}

/** What entries are known by while new ones come on top and a full log loses its oldest. */
export function lastingNames(entries: readonly LogEntry[]): string[] {
	const counts = new Map<string, number>();
	return entries
		.toReversed()
		.map(({ text }) => {
			const count = (counts.get(text) ?? 0) + 1;
			counts.set(text, count);
			return `${count} ${text}`;
		})
		.reverse();
}
