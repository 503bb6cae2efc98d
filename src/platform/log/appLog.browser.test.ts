import { expect, test } from "vitest";
import { loadLocalFiles, openLocalFile } from "../files/localFiles.ts";
import { logDebug, logError, logInfo } from "./appLog.ts";
import { debugLogFilePath, flushLogFile, openLogFile } from "./logFile.ts";

async function logText(): Promise<string> {
	await flushLogFile();
	return (await openLocalFile(debugLogFilePath())).text();
}

/** For how long the page could not have answered a tap, at worst. */
async function longestPauseOf(work: () => Promise<void>): Promise<number> {
	let longest = 0;
	let last = performance.now();
	const watch = setInterval(() => {
		const now = performance.now();
		longest = Math.max(longest, now - last);
		last = now;
	});
	await work();
	clearInterval(watch);
	return longest;
}

// Other work on the machine holds pages up, too: one calm run tells.
test("10,000 lines reach the file newest first and leave the page responsive", {
	retry: 5,
}, async () => {
	await loadLocalFiles();
	logDebug("before the file was open");
	openLogFile();

	const step = () => new Promise((done) => setTimeout(done));
	const idlePause = await longestPauseOf(async () => {
		for (let time = 0; time < 100; time++) await step();
	});
	const pause = await longestPauseOf(async () => {
		for (let line = 0; line < 10_000; line++) {
			logInfo(`Line ${line}`);
			if (line % 100 === 99) await step();
		}
		await flushLogFile();
	});
	// A busy machine makes any page wait.
	expect(pause).toBeLessThan(200 + 5 * idlePause);

	const text = await logText();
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

	logError("No reason known");
	expect(await logText()).toMatch(
		/^.* No reason known\n <STACK_START>\n <ST> .*appLog\.browser\.test/,
	);
});
