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
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";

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
	});
});

afterAll(async () => {
	await browser.close();
	await app.stop();
	await rm(own, { recursive: true });
});

async function openApp(): Promise<Page> {
	const page = await browser.newPage();
	await page.goto(app.address);
	await page.waitForFunction(
		() => document.getElementById("root")?.textContent,
	);
	return page;
}

test("a second start works without a server, with all that the first one used", async () => {
	const page = await openApp();
	const text = await page.locator("#root").innerText();
	const used = await page.evaluate(async () => {
		await Promise.all([navigator.serviceWorker.ready, document.fonts.ready]);
		return performance
			.getEntriesByType("resource")
			.map(({ name }) => new URL(name).pathname)
			.filter((path) => path.startsWith("/built/"));
	});
	await expect
		.poll(
			() =>
				page.evaluate(async (used) => {
					const cache = await caches.open("app-files");
					const kept = (await cache.keys()).map(
						({ url }) => new URL(url).pathname,
					);
					return used.filter((path) => !kept.includes(path));
				}, used),
			{ timeout: 20_000 },
		)
		.toEqual([]);
	const large = app.requests.filter((url) => /\.(wasm|woff2)$/.test(url));
	expect(large.filter((url) => !used.includes(url))).toEqual([]);
	await page.close();

	await app.stop();
	const again = await openApp();
	expect(await again.locator("#root").innerText()).toBe(text);
	await again.close();
	await app.start();
});

test("a newer version waits until the user agrees, then takes over", async () => {
	const older = await openApp();
	const page = await openApp();
	const settings = (await readdir(join(built, "built"))).find((name) =>
		/^SettingsScreen.*\.js$/.test(name),
	) as string;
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
	await page.reload();
	expect(await page.title()).toBe("Klipora");
	await question.getByRole("button", { name: "Update", exact: true }).click();
	// The older version first ends what it is loading, which a busy machine draws out.
	await page.waitForFunction(() => document.title === "Newer", undefined, {
		timeout: 120_000,
	});

	// The other page goes on with the version that it began with.
	await rm(join(built, "built", settings));
	await rm(join(built, "built", `${settings}.gz`), { force: true });
	const devtools = await browser.newCDPSession(older);
	await devtools.send("Network.clearBrowserCache");
	await older.getByRole("button", { name: "Cancel" }).click();
	await older.getByRole("button", { name: "Settings" }).click();
	await older.getByRole("heading", { name: "Settings" }).waitFor();
}, 180_000);
