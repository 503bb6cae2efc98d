/*
 * Plays newcomers on a phone-sized page, from the first page of the tour to the editor, the
 * templates or the plans. Each test starts in a browser context of its own, so that nothing is
 * remembered and the tour is due. The app itself is shared: tests that put a backend behind it
 * have to take it away again at the end.
 */
import type { Browser, BrowserContext, Page } from "playwright";
import { afterEach, beforeEach, expect, test } from "vitest";
import { openTestBackend } from "../../../server/testing/testBackend.ts";
import { film } from "../../../test/film.ts";
import { address, app, phone } from "../../../test/phone.ts";
import de from "../../l10n/locales/de.ts";

/** Somebody who has never opened the app. */
let newcomer: BrowserContext;
let page: Page;

/**
 * tap() needs hasTouch. Service workers are blocked because page.route doesn't see what they
 * fetch.
 */
async function comeAnew(options = {}) {
	newcomer = await (phone.browser() as Browser).newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
		...options,
	});
	page = await newcomer.newPage();
}

beforeEach(() => comeAnew());
afterEach(() => newcomer.close());

const inApp = (name: string | RegExp) =>
	page.getByRole("button", { name }).first();
/** On a page of the tour, once it is the one that is looked at. */
const on = (step: string, name: string | RegExp) =>
	page.getByRole("region", { name: step }).getByRole("button", { name });

// The page of choices is the second throughout; its name grows from 2 of 3 to 2 of 4 and 2 of 5,
// as each choice adds a page.
test("a newcomer is shown what they choose, and is editing when the tour ends", async () => {
	await page.goto(address);
	await on("1 of 3", "Next").tap();
	await on("2 of 3", /From clips to a film/).tap();
	await on("2 of 4", /Just add your pictures/).tap();
	await on("2 of 5", "Next").tap();
	await page.getByText("add transitions, words and music").waitFor();
	await on("3 of 5", "Next").tap();
	await page.getByText("fill it with your own photos").waitFor();
	await on("4 of 5", "Next").tap();
	// A trial tap waits until the button could be tapped, but doesn't tap it; so the way back is
	// tried with the last page in view.
	await on("5 of 5", "Start Editing").tap({ trial: true });
	await page.goBack();
	await on("4 of 5", "Next").tap();
	// Listened for before the tap, as the chooser may open before a later listener is there.
	const chooser = page.waitForEvent("filechooser");
	await on("5 of 5", "Start Editing").tap();
	await (await chooser).setFiles(film);
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await page.goBack();
	await inApp(/^start editing/i).waitFor();

	// The first visit has stored "seen", so home must be free to tap, with no tour in front of it.
	await page.reload();
	await inApp(/^start editing/i).tap({ trial: true });
	expect(await inApp("Skip").count()).toBe(0);
});

test("whoever comes from an advertisement and wants templates is led to them, also when the phone is turned", async () => {
	// Neither parameter is among the destinations that keep the tour away.
	await page.goto(`${address}?fbclid=IwAR0&utm_source=friends`);
	await on("1 of 3", "Next").tap();
	await on("2 of 3", /Just add your pictures/).tap();
	await page.setViewportSize({ width: 844, height: 390 });
	// Turning the phone must keep the choice: the clips are still the ones not picked.
	await page.getByRole("button", { name: /clips/, pressed: false }).waitFor();
	await on("2 of 4", "Next").tap();
	await on("3 of 4", "Next").tap();
	await on("4 of 4", "Templates").tap();
	await page.getByPlaceholder("Search templates").waitFor();
});

test("a window that keeps no files says so before anything is picked", async () => {
	// Replaced before the page's own scripts run, so the app meets the refusal from its start.
	await page.addInitScript(() => {
		navigator.storage.getDirectory = () =>
			Promise.reject(new DOMException("Security error", "SecurityError"));
	});
	await page.goto(address);
	await page.getByText("Private windows can't keep films").waitFor();
	await page.getByRole("button", { name: "OK" }).tap();
	const chooser = page.waitForEvent("filechooser");
	await inApp(/^start editing/i).tap();
	await (await chooser).setFiles(film);
	await page.getByText("Private windows can't keep films").waitFor();
});

test("the first key that is pressed leads out", async () => {
	await page.goto(address);
	await on("1 of 3", "Skip").waitFor();
	// Tab has to reach the button that leaves before any other, or Enter would press something
	// else.
	await page.keyboard.press("Tab");
	await page.keyboard.press("Enter");
	await inApp(/^start editing/i).tap({ trial: true });
});

test("a link's language is that of the tour, too", async () => {
	await page.goto(`${address}?locale=de`);
	await inApp(de.skip).waitFor();
});

const ownScreen = 'widget root = Text(text: "Hello from the operator");';
const files = (screen: string) => ({
	"pw_wt_default.json": '{ "screens": ["hello"], "progressHeader": false }',
	"hello.rfwtxt": screen,
});

// The second row lacks the closing ");" of the widget, the third answers no request at all; in
// both the usual first page has to appear.
test.each([
	["is shown", files(ownScreen), "Hello from the operator"],
	["that is wrong is not", files(ownScreen.slice(0, -2)), "have in mind"],
	["that doesn't come is not awaited", undefined, "have in mind"],
])("a tour of the operator's own %s", async (_, own, text) => {
	await page.route(/\/remote_ui\//, (route) => {
		const name = route.request().url().split("/").at(-1) as string;
		const body = own?.[name as keyof typeof own];
		if (own) return route.fulfill({ status: body ? 200 : 404, body });
	});
	await page.goto(address);
	await page.getByRole("region", { name: "1 of" }).getByText(text).waitFor();
});

test("where plans are for sale, they follow the tour, and the way past them leads to what was chosen", async () => {
	const backend = await openTestBackend(address, { welcomeGift: 50 });
	app.backend = backend;
	try {
		await page.goto(address);
		await on("1 of 3", "Next").tap();
		await on("2 of 3", /Just add your pictures/).tap();
		await on("2 of 4", "Next").tap();
		await on("3 of 4", "Next").tap();
		await on("4 of 4", "Templates").tap();
		await page.getByText("Cancel anytime").waitFor();
		await page.getByRole("button", { name: "Close" }).last().tap();
		// The gift of 50 makes the sign-up sheet follow the closed plans; only when that is gone,
		// too, does the choice lead on.
		await page.getByText("No trial? No problem.").waitFor();
		await page.goBack();
		await page.getByPlaceholder("Search templates").waitFor();
	} finally {
		app.backend = undefined;
		await backend.close();
	}
});

test("who leaves the tour before the server has said what it sells sees the plans then, and again after the campaign's tour", async () => {
	const backend = await openTestBackend(address, { welcomeGift: 50 });
	app.backend = backend;
	try {
		let leave = () => {};
		const isLeft = new Promise<void>((done) => {
			leave = done;
		});
		// Holds the answer back until leave() is called, so the tour ends while the app doesn't
		// know yet whether anything is sold.
		await page.route("**/api/remote-config", async (route) => {
			await isLeft;
			await route.continue();
		});
		await page.goto(`${address}?onboarding=plc_fnl_default`);
		const first = page.getByRole("region", { name: "1 of 3" });
		const skip = async () => {
			// While it moves in, the browser would be told to scroll to it, and that turns the page.
			await expect.poll(async () => (await first.boundingBox())?.x).toBe(0);
			await on("1 of 3", "Skip").tap();
		};
		await skip();
		// Home can be tapped, so nothing lies over it: the plans wait for the answer.
		await inApp(/^start editing/i).tap({ trial: true });
		expect(await page.getByText("Cancel anytime").count()).toBe(0);
		leave();
		const closePlans = async () => {
			await page.getByText("Cancel anytime").waitFor();
			await page.getByRole("button", { name: "Close" }).last().tap();
		};
		await closePlans();
		await page.getByText("No trial? No problem.").waitFor();
		await page.goBack();
		// A reload would follow it once more.
		await expect.poll(() => page.url()).toBe(address);
		await inApp("Tutorial").tap();
		await skip();
		await closePlans();
		// From home no sign-up sheet follows the plans, so the button is free once they are
		// closed.
		await inApp("Tutorial").tap({ trial: true });
	} finally {
		app.backend = undefined;
		await backend.close();
	}
});
