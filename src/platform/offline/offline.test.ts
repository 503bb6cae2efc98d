/*
 * Builds the app, serves it on this machine and opens it in a real Chromium, to see what its
 * service worker keeps and which version a page shows. Both tests share the folder, the server and
 * the browser profile, so their order counts: the first has to leave the server listening again at
 * the same address, and the second changes the built files for good.
 */
import { execFileSync } from "node:child_process";
import { mkdtemp, readFile, rm, writeFile } from "node:fs/promises";
import { createServer, type Server } from "node:http";
import type { AddressInfo } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, chromium, type Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { findChromium } from "../../../scripts/chromium.mjs";
import { serveApp } from "../../../server/serveApp.ts";

let folder: string;
let server: Server;
let browser: BrowserContext;
let address: string;
const requests: string[] = [];

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-offline-"));
	execFileSync(
		"npx",
		["vite", "build", "--outDir", join(folder, "app"), "--logLevel", "error"],
		{
			env: { ...process.env, NODE_ENV: "production" },
		},
	);
	server = createServer((request, response) => {
		requests.push(request.url ?? "");
		serveApp(join(folder, "app"), request, response);
	}).listen(0, "127.0.0.1");
	// Before the server listens, `address()` gives null and there is no port to read.
	await new Promise((listening) => server.once("listening", listening));
	address = `http://localhost:${(server.address() as AddressInfo).port}`;
	browser = await chromium.launchPersistentContext(join(folder, "profile"), {
		executablePath: findChromium(),
	});
});

afterAll(async () => {
	await browser.close();
	server.close();
	await rm(folder, { recursive: true });
});

async function openApp(): Promise<Page> {
	const page = await browser.newPage();
	await page.goto(address);
	// The page can finish loading before the app has drawn anything, so this waits for the first
	// text.
	await page.waitForFunction(
		() => document.getElementById("root")?.textContent,
	);
	return page;
}

test("a second start works without a server, with all that the first one used", async () => {
	const page = await openApp();
	const text = await page.locator("#root").innerText();
	const used = await page.evaluate(async () => {
		await navigator.serviceWorker.ready;
		return performance
			.getEntriesByType("resource")
			.map(({ name }) => new URL(name).pathname)
			.filter((path) => path.startsWith("/built/"));
	});
	// Files are kept a little after the page has used them, hence the polling. Keys carry a
	// version, as in "/built/a.js?1", so only their paths are compared.
	await expect
		.poll(() =>
			page.evaluate(async (used) => {
				const cache = await caches.open("app-files");
				const kept = (await cache.keys()).map(
					({ url }) => new URL(url).pathname,
				);
				return used.filter((path) => !kept.includes(path));
			}, used),
		)
		.toEqual([]);
	// The server also sees what the worker fetches by itself: a large file in this list that the
	// page never used was loaded ahead of need.
	const large = requests.filter((url) => /\.(wasm|woff2)$/.test(url));
	expect(large.filter((url) => !used.includes(url))).toEqual([]);
	await page.close();

	// The port has to be read while the server still listens. It is needed again at the end, since
	// the worker and its files belong to this origin, port included.
	const { port } = server.address() as AddressInfo;
	server.closeAllConnections();
	await new Promise((closed) => server.close(closed));
	const again = await openApp();
	expect(await again.locator("#root").innerText()).toBe(text);
	await again.close();
	server.listen(port, "127.0.0.1");
});

test("a newer version waits until the user agrees, then takes over", async () => {
	const page = await openApp();
	for (const [name, before, after] of [
		["index.html", "<title>Klipora", "<title>Newer"],
		["service-worker.js", '"/":"', '"/":"newer'],
	] as const) {
		// A packed copy beside the file would still hold the old text. In the worker's list, a
		// version "ab" of "/" becomes "newerab": the script differs, so the browser sees an
		// update, and "/?newerab" isn't in the cache, so the page is fetched anew.
		const file = join(folder, "app", name);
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
	await expect
		.poll(() =>
			page.evaluate(async () =>
				Boolean((await navigator.serviceWorker.ready).waiting),
			),
		)
		.toBe(true);
	await page.reload();
	expect(await page.title()).toBe("Klipora");
	// The listener has to be there before the message goes out, or the change could pass unnoticed
	// and the wait would never end.
	await page.evaluate(async () => {
		const changed = new Promise((resolve) =>
			navigator.serviceWorker.addEventListener("controllerchange", resolve),
		);
		(await navigator.serviceWorker.ready).waiting?.postMessage("take over");
		await changed;
	});
	await page.reload();
	expect(await page.title()).toBe("Newer");
});
