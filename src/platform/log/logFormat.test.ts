/*
 * Checks the log's text at both ends: what formatLogLine and logDaySeparator write is compared
 * with literal strings, withChunks puts fresh entries above older text, and parseLogEntries takes
 * such text apart again. Everything runs on strings in memory with one fixed time.
 */
import { expect, test } from "vitest";
import { parseLogEntries } from "./logEntries.ts";
import { withChunks } from "./logFile.ts";
import { formatLogLine, logDaySeparator } from "./logFormat.ts";

/**
 * Months count from 0, so 2 is March. One-digit parts show the padding to two digits.
 */
const time = new Date(2025, 2, 7, 9, 5, 7);

test("an entry carries its marks line by line", () => {
	expect(
		formatLogLine("warning", "m", "home", undefined, undefined, time),
	).toBe("<W> (09:05:07) [home] m\n");
	expect(
		formatLogLine("error", "m", "home", "one\n\nthree", "at a\n\nat b\n", time),
	).toBe(
		"<E> (09:05:07) [home] m\n <E> one\n\n <E> three\n <STACK_START>\n <ST> at a\n <ST> at b\n <STACK_END>\n",
	);
	expect(formatLogLine("error", "m", "home", undefined, "\n", time)).toBe(
		"<E> (09:05:07) [home] m\n",
	);
	const advice = new Error("Pick another", { cause: new TypeError("no id") });
	expect(formatLogLine("warning", "m", "a", advice, undefined, time)).toBe(
		"<W> (09:05:07) [a] m\n <E> Error: Pick another\n <E> Caused by TypeError: no id\n",
	);
	expect(logDaySeparator(time)).toBe(
		"━━━━━━━━━━━━━━━━━━━━ 2025-03-07 ━━━━━━━━━━━━━━━━━━━━\n",
	);
});

test("the newest entry stands first, once, above at most 9,999 older lines", () => {
	expect(withChunks("old\n", ["a\n", "b\n", "b\n", "c\n"])).toBe(
		"c\nb\na\nold\n",
	);
	const older = Array.from({ length: 12_000 }, (_, line) => `line ${line}`);
	const lines = withChunks(older.join("\n"), ["new\n"]).split("\n");
	expect(lines).toHaveLength(10_000);
	expect(lines.at(0)).toBe("new");
	expect(lines.at(-1)).toBe("line 9998");
	expect(withChunks("same\nold\n", ["same\n"])).toBe("same\nold\n");
});

test("the file is read back as its entries, each with its error and its stack", () => {
	const error = formatLogLine(
		"error",
		"m",
		"a",
		"one\n\nthree",
		"at x\nat y",
		time,
	);
	const plain = formatLogLine(
		"info",
		"two\nlines",
		"b",
		undefined,
		undefined,
		time,
	);
	// The first line is an error's without an entry above it, so it is dropped. "lines" carries no
	// mark and becomes an entry of its own; standing between "two" and the last stack, it keeps
	// "lost" out of entries[2].
	const text = ` <E> of nothing\n${logDaySeparator(time)}${error}${plain}\n <STACK_START>\n <ST> lost\n`;
	const entries = parseLogEntries(text);
	expect(entries.map(({ text, index }) => [index, text.slice(0, 5)])).toEqual([
		[0, "━━━━━"],
		[1, "<E> ("],
		[2, "<I> ("],
		[3, "lines"],
	]);
	expect(entries[1]).toMatchObject({
		errorLines: ["one", "three"],
		stackFrames: ["at x", "at y"],
	});
	expect(entries[2]?.stackFrames).toEqual([]);
	expect(parseLogEntries("\n \n")).toEqual([]);
});
