/*
 * Checks how log entries are filtered, coloured and named, on short logs that go through the real
 * parser.
 */
import { expect, test } from "vitest";
import { parseLogEntries } from "../platform/log/logEntries.ts";
import {
	colorOf,
	type LogKind,
	lastingNames,
	shownEntries,
} from "./shownEntries.ts";

/**
 * Five lines make four entries: the indented one belongs to the entry above it.
 */
const entries = parseLogEntries(
	[
		"<I> (1) [a] quotes <E>",
		"<D> (1) [a] from [C++]",
		"plain [C++]",
		"━━━ 2025-03-07 ━━━",
		" <E> a detail",
	].join("\n"),
);
const shown = (hidden: LogKind[], query = "") =>
	shownEntries(entries, new Set(hidden), query).map(({ index }) => index);

test("entries are filtered by the marks in their first line", () => {
	expect(shown([])).toEqual([0, 1, 2, 3]);
	expect(shown(["Error"])).toEqual([1, 2, 3]);
	// Entry 1 stays although it has the native mark, because its level mark counts first.
	expect(shown(["Native"])).toEqual([0, 1, 3]);
	expect(shown(["Debug", "Info", "Warning", "Error", "Native"])).toEqual([3]);
	expect(shown([], "QUOTES")).toEqual([0]);
	expect(shown([], "detail")).toEqual([]);
	expect(entries.map(colorOf)).toEqual([
		"#cf6679",
		"#00bcd4",
		"#00bcd4",
		undefined,
	]);
});

test("an entry keeps its name while others come and go", () => {
	const names = (text: string) => lastingNames(parseLogEntries(text));
	// Equal texts are counted from the oldest up: the lower "b" is "1 b", the upper "2 b".
	const [, second, third] = names("a\nb\nb\nold");
	expect(second).not.toBe(third);
	expect(names("new\na\nb\nb").slice(2)).toEqual([second, third]);
});
