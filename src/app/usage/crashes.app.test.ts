/*
 * Builds the page of crashes with source maps, serves it with a test backend and clicks every
 * button in a real browser, then reads from the database what arrived. Nine rows come from the
 * nine buttons; the tenth comes from a page that ends unheard and is noticed at the next start.
 * Everything the page posts is kept as well, to show that the user's text is in none of it.
 */
import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import react from "@vitejs/plugin-react";
import { chromium } from "playwright";
import { build } from "vite";
import { expect, test } from "vitest";
import { findChromium } from "../../../scripts/chromium.mjs";
import { hideMaps } from "../../../scripts/hideMaps.mjs";
import { logTags } from "../../../scripts/logTags.mjs";
import { openTestBackend } from "../../../server/testing/testBackend.ts";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";

/** As a phone does that shows something else. */
function hide(): void {
	// An own property hides the browser's getter until the page is loaded anew.
	Object.defineProperty(document, "hidden", { get: () => true });
	document.dispatchEvent(new Event("visibilitychange"));
}

test("ten kinds of crash arrive readable, once each, and without a word of the user's", async () => {
	const folder = await mkdtemp(join(tmpdir(), "klipora-crashes-"));
	// The maps are written, but the script doesn't name them. The entry has to lie in built/, as
	// crashOf keeps only frames from there.
	await build({
		configFile: false,
		publicDir: false,
		logLevel: "error",
		plugins: [react(), logTags(), hideMaps()],
		build: {
			outDir: folder,
			target: "es2023",
			sourcemap: "hidden",
			rolldownOptions: {
				input: "src/app/usage/crashes.testing.tsx",
				output: { entryFileNames: "built/crashes.js" },
			},
		},
	});
	const script = '<script type="module" src="/built/crashes.js"></script>';
	await writeFile(join(folder, "index.html"), `<body>${script}`);
	const app = await serveBuiltApp(folder);
	const backend = await openTestBackend(app.address, { app: folder });
	app.backend = backend;
	const browser = await chromium.launch({ executablePath: findChromium() });
	try {
		const page = await browser.newPage();
		page.setDefaultTimeout(10_000);
		const sent: string[] = [];
		page.on("request", (request) => sent.push(request.postData() ?? ""));
		// What follows the # is the text that the page puts into its errors.
		await page.goto(`${app.address}#Anna's wedding.mp4`);
		const buttons = page.getByRole("button");
		await buttons.last().waitFor();
		// One that comes again and again hides no other.
		for (let time = 1; time < 30; time++) await buttons.first().click();
		// With the 29 clicks before, the first button comes to 30, which has to arrive as one row
		// with that count.
		for (const button of await buttons.all()) await button.click();
		// Rejections and the failed fetch come after the click that caused them.
		await page.waitForTimeout(300);
		await page.evaluate(hide);
		const rows = () =>
			backend.database
				.selectFrom("crashes")
				.selectAll()
				.orderBy("firstAt")
				.execute();
		await expect.poll(async () => (await rows()).length).toBe(9);
		// Browsers end pages without a word: nothing hears that this one goes.
		await page.addInitScript(() => {
			const isHeard = (type: string) => !/pagehide|visibility/.test(type);
			for (const target of [window, document]) {
				const listen = target.addEventListener.bind(target);
				target.addEventListener = (type: string, ...rest: unknown[]) =>
					isHeard(type) && listen(type, ...(rest as [() => void]));
			}
		});
		await page.reload();
		await buttons.nth(1).click();
		// The page has to start once more for the one before it to be reported as killed.
		await page.reload();
		await buttons.last().waitFor();
		await expect.poll(async () => (await rows()).length).toBe(10);

		const found = (await rows()).map(({ count, kind, places }) => {
			// Takes the first place in the app's sources and the code beside it; a killed page has
			// none, hence undefined.
			const [, line] = /src\/app\/\S+\.tsx?:\d+:\d+ {2}(.*)/.exec(places) ?? [];
			return [count, kind, line];
		});
		expect(found.sort()).toEqual(
			[
				[
					30,
					"TypeError",
					'missing: () => JSON.parse("{}").clips.push(written),',
				],
				[1, "FilmTooLongError", "throw new FilmTooLongError(written);"],
				[
					1,
					"Error",
					"rejected: () => void Promise.reject(new Error(written)),",
				],
				[1, "string", 'logError("Unhandled rejection", reason),'],
				[1, "DataCloneError", "refused: () => structuredClone(() => written),"],
				[1, "SyntaxError", "JSON.parse(written);"],
				[
					1,
					"RangeError",
					"const measure = (depth: number): number => 1 + measure(depth + 1);",
				],
				[1, "TypeError", "return <p>{(clips as string[]).length}</p>;"],
				[
					1,
					"TypeError",
					'fetch("http://localhost:1").catch((error) => logError(written, error)),',
				],
				[1, "Killed", undefined],
			].sort(),
		);
		// The newest row is the killed page's: one tap, by its name only and without the text
		// given with it.
		expect((await rows()).at(-1)?.steps).toEqual(["crash_tap"]);
		expect(sent.join()).toContain("built/");
		expect(sent.join()).not.toMatch(/anna|wedding/i);
	} finally {
		await browser.close();
		await backend.close();
		await app.stop();
		await rm(folder, { recursive: true });
	}
});
