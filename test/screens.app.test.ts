import { type Browser, chromium } from "playwright";
import { afterAll, beforeAll, test } from "vitest";
import { openTestBackend } from "../server/testing/testBackend.ts";
import { briefBrowser } from "./briefBrowser.ts";
import { serveBuiltApp } from "./serveBuiltApp.ts";
import { findFaults, walks } from "./walk/findFaults.ts";

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let backend: Awaited<ReturnType<typeof openTestBackend>>;
let browser: Browser;

beforeAll(async () => {
	app = await serveBuiltApp();
	backend = await openTestBackend(app.address, { welcomeGift: 50 });
	app.backend = backend;
	browser = await chromium.launch(briefBrowser);
});

afterAll(async () => {
	await browser.close();
	await app.stop();
	await backend.close();
});

// Several phones at once; each has the time that a test has, and is tried again alone.
test.concurrent.for(walks)(
	"on every screen all texts are whole, and nothing bars anybody's way: $room, $part of $of",
	async (walk, { expect }) => {
		const world = { browser, address: app.address, backend };
		expect(await findFaults(world, walk)).toEqual([]);
	},
);
