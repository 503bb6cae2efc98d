/*
 * Runs the app in a real browser and follows its start from outside: with storage or scripts that
 * fail, through back and reload, across tabs and on a first visit. The helpers find elements by
 * role and name, as a user would, and seeHome marks the point from which a test may tap. Tests
 * that need a special environment set up their routes and scripts before they open the address.
 */
import type { BrowserContext, Page } from "playwright";
import { expect, inject, test } from "vitest";
import { knowTour } from "../../../test/knownApp.mjs";
import { address, page, phone } from "../../../test/phone.ts";
import { mostStartScript, startScriptOf } from "../../../test/startScript.mjs";

/**
 * Home is drawn beneath the splash, so its heading alone doesn't prove that a tap would reach it.
 */
async function seeHome(page: Page): Promise<void> {
	await page.getByRole("heading", { level: 1 }).waitFor();
	await page.locator("#splash").waitFor({ state: "detached" });
}

const openSettings = (page: Page) =>
	page.getByRole("button", { name: "Settings" }).tap();
const languageRow = (page: Page) =>
	page.getByRole("button", { name: "Language" });
const sheet = (page: Page) => page.getByRole("dialog", { name: "Language" });
const openSheet = (page: Page) => languageRow(page).tap();
/** Nobody goes back or reloads so soon that the browser doesn't know yet of what has opened. */
async function sheetIsNoted(page: Page): Promise<void> {
	// The browser's own history tells the current position, counted from 0: the empty page is 0,
	// home 1, the settings 2 and the sheet 3.
	const browser = await page.context().newCDPSession(page);
	const place = async () =>
		(await browser.send("Page.getNavigationHistory")).currentIndex;
	// After an empty page, home and the settings.
	await expect.poll(place).toBe(3);
}

/**
 * Neither call ever succeeds or fails, so only a time limit gets the start past them. The function
 * is sent into the page as text and must use nothing from outside its body.
 */
function withSilentStorage() {
	IDBFactory.prototype.open = () => new EventTarget() as IDBOpenDBRequest;
	navigator.storage.getDirectory = () => new Promise(() => {});
}

/** As a browser does that was told to keep nothing of this site. */
function withForbiddenStorage() {
	const refuse = () => {
		throw new DOMException("Access is denied", "SecurityError");
	};
	// Opening a database throws at once, while the folder below is refused through a rejected
	// promise. For localStorage the mere reading of the property throws.
	IDBFactory.prototype.open = refuse;
	navigator.storage.getDirectory = async () => refuse();
	Object.defineProperty(window, "localStorage", { get: refuse });
}

test.each([
	["never answers", withSilentStorage],
	["is forbidden", withForbiddenStorage],
])(
	"home comes although the server is silent and the storage %s",
	async (_, without) => {
		// A handler that neither answers nor aborts leaves the request pending.
		await page.route(/\.json$/, () => {});
		await page.addInitScript(without);
		await page.goto(address);
		await seeHome(page);
		await page.getByText("Your projects can't be reached right now").waitFor();
		await openSettings(page);
		await openSheet(page);
		await sheet(page).waitFor();
	},
);

test("a start that got stuck can be tried again", async () => {
	// The route reads this at each request, so one handler serves both the broken and the mended
	// start.
	let isBroken = true;
	await page.route(/\.js$/, (route) =>
		isBroken ? route.abort() : route.continue(),
	);
	await page.goto(address);
	const again = page.getByRole("link", { name: "Reload" });
	expect(await again.isVisible()).toBe(false);
	// Jumps to the end of the running animations, so the test needn't sit out the time until the
	// link shows.
	await page.evaluate(() => {
		for (const animation of document.getAnimations()) animation.finish();
	});
	// Must come before the click, because the reload asks for the scripts right away.
	isBroken = false;
	await again.click();
	await seeHome(page);
});

test("back closes what is on top, also after a reload, and then leaves the app", async () => {
	// Puts a known page before the app in the history, where the last step back has to land.
	await page.goto("about:blank");
	await page.goto(address);
	await seeHome(page);
	await openSettings(page);
	await openSheet(page);
	await sheet(page).waitFor();
	await sheetIsNoted(page);
	await page.goBack();
	await sheet(page).waitFor({ state: "detached" });
	expect(await languageRow(page).count()).toBe(1);

	await openSheet(page);
	await sheet(page).waitFor();
	await sheetIsNoted(page);
	// The settings come back after a reload, but the sheet doesn't. The steps back that follow
	// show that the history still matches what is open.
	await page.reload();
	await languageRow(page).waitFor();
	expect(await sheet(page).count()).toBe(0);
	await openSheet(page);
	await sheet(page).waitFor();
	await sheetIsNoted(page);
	await page.goBack();
	await sheet(page).waitFor({ state: "detached" });
	await page.goBack();
	await languageRow(page).waitFor({ state: "detached" });
	await seeHome(page);
	await page.goBack();
	expect(page.url()).toBe("about:blank");
});

test("language and appearance reach the other tab and the next start", async () => {
	const other = await phone.newPage();
	for (const tab of [page, other]) {
		await tab.goto(address);
		await seeHome(tab);
	}
	const theme = () => other.locator("html").getAttribute("data-theme");
	expect(await theme()).toBe("dark");
	await page.bringToFront();
	await openSettings(page);
	await page.getByRole("switch", { name: "Dark Mode" }).tap();
	// The change reaches the other tab a moment later, so the theme is polled and not read once.
	await expect.poll(theme).toBe("light");
	await openSheet(page);
	await page.getByRole("button", { name: "العربية" }).tap();
	await page.locator("html[dir=rtl]").waitFor();
	await other.locator("html[dir=rtl]").waitFor();
	const later = await phone.newPage();
	await later.goto(address);
	await seeHome(later);
	expect(await later.locator("html[dir=rtl][data-theme=light]").count()).toBe(
		1,
	);
});

test("a tab whose storage a newer version has taken over asks to be loaded again", async () => {
	await page.goto(address);
	await seeHome(page);
	const other = await phone.newPage();
	// An empty page at the app's own address shares its databases but runs none of its code.
	await other.route(address, (route) =>
		route.fulfill({ contentType: "text/html", body: "" }),
	);
	await other.goto(address);
	// Asking for a higher version makes the browser notify the connections that hold the database
	// open, as a newer app would.
	await other.evaluate(() => void indexedDB.open("klipora-files", 1000));
	await page.getByText("Klipora Was Updated").waitFor();
	// Waiting begins before the tap, or a quick load could be missed.
	const loaded = page.waitForEvent("load");
	await page.getByRole("button", { name: "Reload" }).tap();
	await loaded;
});

test("home comes without what only other screens need", async () => {
	await page.goto(address);
	const size = await startScriptOf(page, inject("builtApp"));
	// The lower bound catches a measurement that found no scripts and would pass the upper one.
	expect(size).toBeGreaterThan(100);
	expect(size).toBeLessThan(mostStartScript);
});

test("a first visit is not asked to update", async () => {
	// A new context shares no storage and no service worker with the other tests.
	const visit = (await phone.browser()?.newContext()) as BrowserContext;
	await knowTour(visit);
	const page = await visit.newPage();
	await page.goto(address);
	await seeHome(page);
	await page.waitForFunction(() => navigator.serviceWorker.controller);
	// That no dialog comes can't be waited for, so one gets some time to appear after the worker
	// has taken control.
	await page.waitForTimeout(300);
	expect(await page.getByRole("dialog").count()).toBe(0);
	await visit.close();
});
