import { expect, test } from "vitest";
import { loadLocalFiles, openLocalFile } from "../files/localFiles.ts";
import { logDebug, logError, logInfo } from "./appLog.ts";
import { debugLogFilePath, flushLogFile, openLogFile } from "./logFile.ts";

async function logText(): Promise<string> {
	await flushLogFile();
	return (await openLocalFile(debugLogFilePath())).text();
}

test("10,000 lines reach the file newest first and leave the page responsive", async () => {
	await loadLocalFiles();
	logDebug("before the file was open");
	openLogFile();

	let longestPause = 0;
	let last = performance.now();
	const watch = setInterval(() => {
		const now = performance.now();
		longestPause = Math.max(longestPause, now - last);
		last = now;
	});
	const began = performance.now();
	for (let line = 0; line < 10_000; line++) {
		logInfo(`Line ${line}`);
		if (line % 100 === 99) await new Promise((done) => setTimeout(done));
	}
	const text = await logText();
	const took = performance.now() - began;
	clearInterval(watch);
	console.info(
		`10,000 log lines: ${Math.round(took)} ms, longest pause ${Math.round(longestPause)} ms`,
	);
	expect(longestPause).toBeLessThan(500);

	const lines = text.split("\n");
	expect(lines[0]).toMatch(
		/^<I> \(\d\d:\d\d:\d\d\) \[appLog\.browser\.test\] Line 9999$/,
	);
	expect(lines[1]).toContain("Line 9998");
	expect(lines).toHaveLength(10_000);
});

test("an error keeps its reason and where it came from", async () => {
	logError("Could not save", new Error("disk full"));
	const text = await logText();
	expect(text).toMatch(
		/^<E> \(.{8}\) \[\S+\] Could not save\n <E> Error: disk full\n <STACK_START>\n <ST> \s*at /,
	);
	expect(text.slice(0, text.indexOf(" <STACK_END>\n"))).toContain(
		"appLog.browser.test",
	);
});
