import {
	type Browser,
	type BrowserContext,
	chromium,
	type FileChooser,
	type Page,
} from "playwright";
import { afterAll, afterEach, beforeAll, beforeEach, expect } from "vitest";
import type { Settings } from "../server/settings.ts";
import type { openTestBackend } from "../server/testing/testBackend.ts";
import { briefBrowser } from "./briefBrowser.ts";
import { film } from "./film.ts";
import { knowTour } from "./knownApp.mjs";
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
/** The server that works for the app, where `withBackend` has asked for one. */
export let backend: Awaited<ReturnType<typeof openTestBackend>>;
/** What the browser refused the app for the sake of its security. */
let refused: string[];

beforeAll(async () => {
	app = await serveBuiltApp();
	address = app.address;
	browser = await chromium.launch(briefBrowser);
});

beforeEach(async () => {
	phone = await browser.newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
	});
	phone.setDefaultTimeout(90_000);
	await knowTour(phone);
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

/** Gives the app a server for all tests of a file. */
export function withBackend(settings?: Partial<Settings>): void {
	beforeAll(async () => {
		// Most tests do without, and it takes a while to load.
		const server = await import("../server/testing/testBackend.ts");
		backend = await server.openTestBackend(address.slice(0, -1), settings);
		app.backend = backend;
	});
	afterAll(() => backend.close());
}

/** Taps the button with this name that came last. */
export const tap = (name: string | RegExp) =>
	page.getByRole("button", { name, exact: true }).last().tap();

/** The bar hears two quick taps as one: its buttons may change in between. */
export async function tapInBar(name: string): Promise<void> {
	await page.waitForTimeout(600);
	await tap(name);
}

/** From the choice of ways to sign in until that is done. */
export async function signInByMail(
	to: Pick<typeof backend, "mailedCode">,
): Promise<void> {
	await tap("Continue with Email");
	await page.getByLabel("Email").fill("ann@example.com");
	await tap("Continue");
	await page.getByText("Check your inbox").waitFor();
	await page.getByLabel("Or type the code").fill(await to.mailedCode());
	await page.getByText("Check your inbox").waitFor({ state: "detached" });
}

/** The projects that home shows; they are there once one was edited. */
export const recentProjects = () =>
	page.getByRole("region", { name: "Projects" });

/** Opens the list of all projects, from home. */
export const seeProjects = () => recentProjects().getByText("See all").tap();

export type PickedFiles = Parameters<FileChooser["setFiles"]>[0];

/** Taps a button that asks for files, and picks these. */
export async function pick(
	button: string | RegExp,
	files: PickedFiles = film,
): Promise<void> {
	const [chooser] = await Promise.all([
		page.waitForEvent("filechooser"),
		tap(button),
	]);
	await chooser.setFiles(files);
}

/** Begins a project with a film, from home. */
export async function editFilm(files?: PickedFiles): Promise<void> {
	await page.goto(address);
	await pick(/^start editing/i, files);
	// Home has buttons of the same names as the editor.
	await page.getByRole("region", { name: "Timeline" }).waitFor();
}
