import {
	type Browser,
	type BrowserContext,
	chromium,
	type Page,
} from "playwright";
import { afterAll, afterEach, beforeAll, beforeEach, expect } from "vitest";
import { findChromium } from "../scripts/chromium.mjs";
import { serveBuiltApp } from "./serveBuiltApp.ts";

// Importing this gives each test of a file a new phone with the built app.

/** What serves the app. */
export let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let browser: Browser;

/** Where the app is served. */
export let address: string;
/** The phone of the running test. */
export let phone: BrowserContext;
/** Its first page, still empty. */
export let page: Page;
/** What the browser refused the app for the sake of its security. */
let refused: string[];

beforeAll(async () => {
	app = await serveBuiltApp();
	address = app.address;
	browser = await chromium.launch({ executablePath: findChromium() });
});

beforeEach(async () => {
	phone = await browser.newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
	});
	phone.setDefaultTimeout(90_000);
	refused = [];
	phone.on("console", (message) => {
		const text = message.text();
		if (/Content Security Policy|Cross-Origin-/.test(text)) refused.push(text);
	});
	page = await phone.newPage();
});

afterEach(async () => {
	await phone.close();
	expect(refused).toEqual([]);
});

afterAll(async () => {
	await browser.close();
	await app.stop();
});

/** Taps the button with this name that came last. */
export const tap = (name: string | RegExp) =>
	page.getByRole("button", { name, exact: true }).last().tap();
