/*
 * Follows a push notice from the server to the app's service worker and back into the project,
 * with the built app, a backend and a push service run locally. The push service records what it
 * would send to a phone, and the test hands that to the worker through DevTools. Because the
 * worker decides by whether the app is open, the same notice is delivered before and after the
 * page is closed.
 */
import { mkdtemp, rm } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type BrowserContext, chromium, type Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { findChromium } from "../../../scripts/chromium.mjs";
import { openTestBackend } from "../../../server/testing/testBackend.ts";
import { startPushService } from "../../../server/testing/testPushService.ts";
import { film } from "../../../test/film.ts";
import { knowTour } from "../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let service: Awaited<ReturnType<typeof startPushService>>;
let backend: Awaited<ReturnType<typeof openTestBackend>>;
let profile: string;
let browser: BrowserContext;

beforeAll(async () => {
	// The backend is opened with the addresses of the app and of the push service, so both must
	// run before it; the app is then given the backend.
	app = await serveBuiltApp();
	service = await startPushService();
	const settings = { pushService: service.address };
	backend = await openTestBackend(app.address, settings);
	app.backend = backend;
	// On the disk: private windows take no notices.
	profile = await mkdtemp(join(tmpdir(), "klipora-notices-"));
	browser = await chromium.launchPersistentContext(profile, {
		executablePath: findChromium(),
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		permissions: ["notifications"],
	});
	await knowTour(browser);
});

afterAll(async () => {
	// The browser goes first, as it uses the servers and holds files in the profile that is
	// deleted last.
	await browser.close();
	await backend.close();
	await Promise.all([app.stop(), service.stop()]);
	await rm(profile, { recursive: true });
});

/** The browser's own service can't be reached from here: it hands out another address. */
async function subscribeWith(phone: ReturnType<typeof service.addPhone>) {
	// Applies to pages loaded from now on, so it has to be called before the app is opened. With
	// no subscription to be found, the app must subscribe and gets the phone's.
	await browser.addInitScript(({ endpoint, ...keys }) => {
		PushManager.prototype.getSubscription = async () => null;
		PushManager.prototype.subscribe = async () =>
			({
				endpoint,
				// The keys come in the URL form of base64, which atob doesn't read: "-" becomes
				// "+" and "_" becomes "/". The real getKey gives an ArrayBuffer, hence the buffer
				// at the end.
				getKey: (name: "p256dh" | "auth") =>
					Uint8Array.from(
						atob(keys[name].replaceAll("-", "+").replaceAll("_", "/")),
						(letter) => letter.charCodeAt(0),
					).buffer,
			}) as PushSubscription;
	}, phone.subscription);
}

/** Hands the service worker what the service has got for this browser. */
async function deliverTo(page: Page) {
	const devtools = await browser.newCDPSession(page);
	// Listens before the domain is enabled, since enabling it is what makes DevTools report the
	// registrations. An empty report is passed over.
	const registration = new Promise<string>((found) =>
		devtools.on("ServiceWorker.workerRegistrationUpdated", (news) => {
			const [first] = news.registrations;
			if (first) found(first.registrationId);
		}),
	);
	await devtools.send("ServiceWorker.enable");
	const registrationId = await registration;
	// DevTools wants the bare origin, so the slash at the end of the app's address is cut off.
	return (notice: object) =>
		devtools.send("ServiceWorker.deliverPushMessage", {
			origin: app.address.slice(0, -1),
			registrationId,
			data: JSON.stringify(notice),
		});
}

async function serviceWorker() {
	// Browsers stop idle workers, so the worker is looked up for each use, and awaited if none is
	// running.
	const [running] = browser.serviceWorkers();
	return running ?? browser.waitForEvent("serviceworker");
}

const shownNotices = async () =>
	(await serviceWorker()).evaluate(async () => {
		const { registration } = self as unknown as {
			registration: ServiceWorkerRegistration;
		};
		return (await registration.getNotifications()).map(({ title }) => title);
	});

/** Whether the browser has noticed yet that the app was closed, which takes a while on a busy machine. */
const isClosed = async () =>
	(await serviceWorker()).evaluate(async () => {
		const { clients } = self as unknown as {
			clients: { matchAll(options: object): Promise<unknown[]> };
		};
		return !(await clients.matchAll({ type: "window" })).length;
	});

/** Answers with the address that a tap on the notice opens; only real taps may open windows. */
const tapNotice = async () =>
	(await serviceWorker()).evaluate(async () => {
		const scope = self as unknown as {
			registration: ServiceWorkerRegistration;
			clients: { openWindow(address: string): Promise<void> };
			NotificationEvent: new (type: string, options: object) => Event;
		};
		const [notification] = await scope.registration.getNotifications();
		// Replaced before the tap is dispatched, so that the address is caught and no window
		// opens.
		const opened = new Promise<string>((open) => {
			scope.clients.openWindow = async (address) => open(address);
		});
		const tap = new scope.NotificationEvent("notificationclick", {
			notification,
		});
		// The browser's own waitUntil throws for events made by a script, so an empty one takes
		// its place.
		self.dispatchEvent(Object.assign(tap, { waitUntil() {} }));
		return opened;
	});

test("a film that is done is told of once the app is closed, and a tap opens its project", async () => {
	const phone = service.addPhone();
	await subscribeWith(phone);
	// This blank page keeps the browser and the DevTools session alive when the app's page is
	// closed, and doesn't count as an open app.
	const aside = await browser.newPage();
	const page = await browser.newPage();
	await page.goto(app.address);
	await page.evaluate(() => navigator.serviceWorker.ready);
	const chooser = page.waitForEvent("filechooser");
	await page.getByRole("button", { name: /^start editing/i }).tap();
	await (await chooser).setFiles(film);
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	// The result must not come before the app is closed.
	await page.route(/[?&]sign=/, (route) =>
		route.request().method() === "GET" ? undefined : route.continue(),
	);
	await page.getByRole("button", { name: "FPS", exact: true }).tap();
	const offer = page.getByText("Let us notify you when");
	await offer.waitFor();
	// The wait begins before the tap, as a quick answer would otherwise be missed.
	const isKnown = page.waitForResponse(/push_subscribe/);
	await page.getByRole("button", { name: "Allow" }).tap();
	expect((await isKnown).status()).toBe(200);
	await expect.poll(() => phone.heard.length).toBe(1);
	const [notice] = phone.heard;
	if (!notice) throw new Error("There is no notice");

	const deliver = await deliverTo(aside);
	// With the app in front, the delivered notice must not be shown.
	await page.bringToFront();
	await deliver(notice);
	await page.waitForTimeout(500);
	expect(await shownNotices()).toEqual([]);

	await page.close();
	await expect.poll(isClosed).toBe(true);
	// A busy browser may lose one, or still take the app for open: the same one is shown once.
	const deliverAndLook = async () => {
		await deliver(notice);
		await aside.waitForTimeout(1000);
		return shownNotices();
	};
	await expect.poll(deliverAndLook).toEqual(["Your request is done!"]);
	// The address is kept for the end of the test, where a new page opens it.
	const opened = await tapNotice();
	expect(await shownNotices()).toEqual([]);
	// Whoever sends it, a notice leads nowhere else, and the same one comes once.
	const forged = { text: "Win", opens: "https://example.com/?notice=friends" };
	for (let time = 0; time < 2; time++) await deliver(forged);
	await expect.poll(shownNotices).toEqual(["Win"]);
	// Of the address in the notice, just the path and the query are left.
	expect(await tapNotice()).toBe("/?notice=friends");

	// The browser has another address while the app is closed.
	const renewed = service.addPhone();
	const { endpoint, ...keys } = renewed.subscription;
	const worker = await serviceWorker();
	await worker.evaluate(
		async ([old, endpoint, keys]) => {
			const change = Object.assign(new Event("pushsubscriptionchange"), {
				oldSubscription: { endpoint: old },
				newSubscription: { toJSON: () => ({ endpoint, keys }) },
			});
			// The promise's own resolve function serves as the event's waitUntil. It takes over
			// the promise the worker passes in, so evaluate returns only when the worker has
			// finished with the change.
			await new Promise((waitUntil) =>
				self.dispatchEvent(Object.assign(change, { waitUntil })),
			);
		},
		[phone.subscription.endpoint, endpoint, keys] as const,
	);
	const known = await backend.database
		.selectFrom("pushPhones")
		.select("endpoint")
		.execute();
	// A single row shows that the new endpoint has replaced the old one and was not added beside
	// it.
	expect(known).toEqual([{ endpoint }]);

	const later = await browser.newPage();
	await later.goto(new URL(opened, app.address).href);
	await later.getByRole("region", { name: "Timeline" }).waitFor();
	const undo = later.getByRole("button", { name: "Undo" });
	// Undo becomes available when the project has a step to take back, which here is the result
	// put in.
	await expect.poll(() => undo.isEnabled()).toBe(true);
	// The app must have cleared from the address what the notice added to it.
	expect(later.url()).toBe(app.address);
});
