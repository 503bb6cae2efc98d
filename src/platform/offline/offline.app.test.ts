import {
	cp,
	mkdtemp,
	readdir,
	readFile,
	rm,
	writeFile,
} from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, chromium, type Page } from "playwright";
import { afterAll, beforeAll, expect, inject, test } from "vitest";
import { findChromium } from "../../../scripts/chromium.mjs";
import { knowTour } from "../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";
import { usedForDays } from "../../../test/usedForDays.ts";

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let own: string;
let built: string;
let browser: BrowserContext;

beforeAll(async () => {
	own = await mkdtemp(join(tmpdir(), "klipora-offline-"));
	// A newer version is made of it later.
	built = join(own, "built");
	await cp(inject("builtApp"), built, { recursive: true });
	app = await serveBuiltApp(built);
	// On the disk: private windows keep no files between two starts.
	const profile = join(own, "profile");
	browser = await chromium.launchPersistentContext(profile, {
		executablePath: findChromium(),
		// Home rests once it has loaded.
		reducedMotion: "reduce",
	});
	await knowTour(browser);
});

afterAll(async () => {
	await browser.close();
	await app.stop();
	await rm(own, { recursive: true });
});

/** What is written in a first film has to be seen, wherever that is. */
const ofWords = [
	"/packages/gui_editor_video/assets/lottie_texts/static.json",
	"/packages/gui_editor/assets/text_overlay/fonts/Lexend.ttf",
];

/** What people choose from comes by itself, a little at a time. */
const filters = "/packages/gui_editor/assets/filters/config.json";
const isAhead = (path: string) =>
	/^\/packages\/gui_editor(_video)?\/assets\/(filters|effects|video_transitions|music|audio_filters)\//.test(
		path,
	);

async function openApp(prepare?: () => void): Promise<Page> {
	const page = await browser.newPage();
	if (prepare) await page.addInitScript(prepare);
	await page.goto(app.address);
	await page.waitForFunction(
		() => document.getElementById("root")?.textContent,
	);
	return page;
}

test("a second start works without a server, with all that the first one used", async () => {
	const page = await openApp();
	// Templates and styles come a moment after home.
	await page.waitForLoadState("networkidle");
	const text = await page.locator("#root").innerText();
	await page.evaluate(() =>
		Promise.all([navigator.serviceWorker.ready, document.fonts.ready]),
	);
	// Films come later still.
	await page.locator("video").first().waitFor({ state: "attached" });
	const findUsed = () =>
		page.evaluate(() =>
			performance
				.getEntriesByType("resource")
				.map(({ name }) => new URL(name).pathname)
				.filter((path) => /^\/(built|assets|packages)\//.test(path)),
		);
	await expect
		.poll(async () =>
			page.evaluate(
				async (used) => {
					const cache = await caches.open("app-files");
					const kept = (await cache.keys()).map(
						({ url }) => new URL(url).pathname,
					);
					return used.filter((path) => !kept.includes(path));
				},
				await findUsed(),
			),
		)
		.toEqual([]);
	// Nothing large comes along, and content only when it is chosen, but for what words need.
	const large = app.requests
		.map((url) => url.split("?", 1)[0] as string)
		.filter((path) => /\.(wasm|woff2)$|^\/(assets|packages)\//.test(path))
		.filter((path) => !ofWords.includes(path) && !isAhead(path));
	await expect
		.poll(async () => {
			const used = await findUsed();
			return large.filter((path) => !used.includes(path));
		})
		.toEqual([]);
	expect(large.some((path) => path.startsWith("/assets/"))).toBe(true);
	await expect
		.poll(() =>
			page.evaluate(
				(path) => caches.match(path, { ignoreSearch: true }).then(Boolean),
				filters,
			),
		)
		.toBe(true);
	await page.close();

	await app.stop();
	const again = await openApp();
	await expect.poll(() => again.locator("#root").innerText()).toBe(text);
	const reads = [...ofWords, filters].map((path) =>
		again.evaluate(async (path) => (await fetch(path)).ok, path),
	);
	expect(await Promise.all(reads)).toEqual([true, true, true]);
	await again.close();
	await app.start();
});

/** On a slow phone, a newer version may take over before the app has got further than home. */
function startSlowly(): void {
	const { setTimeout, clearTimeout } = window;
	const isNewer = new Promise((done) =>
		navigator.serviceWorker.addEventListener("controllerchange", done),
	);
	// React takes some of them back.
	const timers = new Map<unknown, unknown>();
	window.setTimeout = ((run: () => void, ms?: number) => {
		const id = timers.size + 1;
		timers.set(id, undefined);
		void isNewer.then(() => {
			if (timers.get(id) !== 0) timers.set(id, setTimeout(run, ms));
		});
		return id;
	}) as typeof window.setTimeout;
	window.clearTimeout = (id) => {
		clearTimeout(timers.get(id) as number);
		timers.set(id, 0);
	};
}

test("a newer version starts when the user agrees, and at once", async () => {
	// In the background: only one of them asks.
	const older = await openApp(() =>
		Object.defineProperty(document, "hidden", { value: true }),
	);
	await usedForDays(older);
	const page = await openApp(startSlowly);
	// What pages ask for while the versions change puts that off, by minutes at worst.
	for (const open of [older, page]) await open.waitForLoadState("networkidle");
	const files = await readdir(join(built, "built"));
	const find = (name: RegExp) => files.find((file) => name.test(file));
	const settings = find(/^SettingsScreen.*\.js$/);
	for (const [name, before, after] of [
		["index.html", "<title>Klipora", "<title>Newer"],
		["service-worker.js", '"/":"', '"/":"newer'],
		["service-worker.js", `"/built/${settings}":`, '"/built/renamed.js":'],
		["service-worker.js", `"/built/${settings}",`, ""],
	] as const) {
		const file = join(built, name);
		await rm(`${file}.gz`, { force: true });
		await writeFile(
			file,
			(await readFile(file, "utf8")).replace(before, after),
		);
	}
	await page.evaluate(async () => {
		const registration = await navigator.serviceWorker.ready;
		await registration.update();
	});
	const question = page.getByRole("dialog");
	await question.waitFor();
	expect(await page.title()).toBe("Klipora");

	// Nothing that a page still waits for holds up the newer version.
	const large = `/built/${find(/^ffmpeg-core.*\.wasm$/)}`;
	app.unanswered.add(large);
	const asked = page.waitForRequest((request) => request.url().endsWith(large));
	await page.evaluate((large) => void fetch(large), large);
	await asked;
	await question.getByRole("button", { name: "Update", exact: true }).click();
	await page.waitForFunction(() => document.title === "Newer");

	// The other page goes on with the version that it began with.
	await rm(join(built, "built", settings as string));
	await rm(join(built, "built", `${settings}.gz`), { force: true });
	const devtools = await browser.newCDPSession(older);
	await devtools.send("Network.clearBrowserCache");
	await older.getByRole("button", { name: "Settings" }).click();
	await older.getByRole("heading", { name: "Settings" }).waitFor();
});
