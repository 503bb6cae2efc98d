/*
 * Holds a built app to having no trace of the debug console, from two sides. The first test
 * searches the text of the app's files for strings of the console; the second runs the app, plants
 * and sends what might open the console, and expects it to stay shut. Order matters there: the app
 * starts once before its storage is filled, then reloads to meet what was planted.
 */
import { globSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { expect, inject, test } from "vitest";
import { address, page, phone } from "../../test/phone.ts";

// Whoever develops the app can look into it and drive it; nobody else can.

const textOf = (folder: string, pattern: string) =>
	globSync(pattern, { cwd: folder })
		.map((file) => readFileSync(join(folder, file), "utf8"))
		.join("\n");

/** Texts that only this code has, so that they tell where it is. */
const traces = [
	...["Debug Console", "loggingEnabled", "remoteConfigOverrides", "debugFabX"],
	...["get_prompter_history", "agentPage", "UncaughtException"],
];

test("the released app holds nothing of the console and of the tools for agents", () => {
	const sources = textOf("src", "**/*.{ts,tsx}");
	const released = textOf(inject("builtApp"), "**/*.{js,html,css}");
	// Without this, a wrong or empty folder would pass, since text that was never read holds no
	// trace either.
	expect(released).toContain("Klipora");
	for (const trace of traces) {
		expect(sources).toContain(trace);
		expect(released.includes(trace), trace).toBe(false);
	}
});

test("no address, stored value or message switches them on", async () => {
	await page.goto(address);
	const settings = page.getByRole("button", { name: "Settings" });
	await settings.waitFor();
	await page.evaluate(async () => {
		const stored = {
			loggingEnabled: true,
			remoteConfigOverrides: { is_signin_active: false },
		};
		// Opening without a version takes the database as it stands; its `values` store must exist
		// by now, or the transaction below throws.
		const database = await new Promise<IDBDatabase>((done, failed) => {
			const request = indexedDB.open("preferences");
			request.onsuccess = () => done(request.result);
			request.onerror = () => failed(request.error);
		});
		const writing = database.transaction("values", "readwrite");
		for (const [key, value] of Object.entries(stored))
			writing.objectStore("values").put(value, `debugSettings_${key}`);
		// The puts are only queued until the transaction completes; a reload before that could
		// lose them.
		await new Promise((done) => {
			writing.oncomplete = done;
		});
		database.close();
		for (const key of ["agentMode", "agent", "debug", "loggingEnabled"])
			localStorage.setItem(key, "true");
		// As a reload leaves open screens.
		const memo = [{ route: "page_debug", args: { openLogViewer: true } }];
		// The state of a history entry outlives a reload, so the app starts with it.
		history.pushState({ back: { depth: 1, memo } }, "");
	});
	await page.reload();
	await settings.waitFor();
	const other = await phone.newPage();
	await other.goto(
		`${address}?agent=true&debug=true&page=page_debug#page_debug`,
	);
	await other.getByRole("button", { name: "Settings" }).waitFor();
	for (const tab of [page, other]) {
		await tab.evaluate(() => {
			for (const message of ["enable_agent_mode", { agentMode: true }])
				postMessage(message, "*");
		});
		const name = tab.getByRole("heading", { level: 1 });
		for (let taps = 0; taps < 5; taps++) await name.tap();
		// An absence can't be polled for, so this gives a late button time to show up.
		await tab.waitForTimeout(500);
		expect(await tab.getByRole("button", { name: "Debug" }).count()).toBe(0);
		expect(await tab.getByText("Debug Console").count()).toBe(0);
		expect(await tab.evaluate(() => "agentPage" in globalThis)).toBe(false);
	}
	// What was stored has changed nothing.
	await settings.tap();
	await page.getByRole("button", { name: "Sign In" }).waitFor();
});
