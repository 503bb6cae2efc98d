import { existsSync, mkdtempSync, rmSync } from "node:fs";
import { mkdir } from "node:fs/promises";
import { tmpdir } from "node:os";
import { basename, extname, join } from "node:path";
import { chromium, type Locator, type Page } from "playwright";
import type { Outcome } from "../../src/agent/toolTable.ts";
import { film } from "../../test/film.ts";
import { knowTour } from "../../test/knownApp.mjs";
import { type Fingers, fingersOn } from "../../test/touch.ts";
import { findChromium } from "../chromium.mjs";
import { markOf } from "./markOf.ts";
import { screenChanges } from "./screenChanges.ts";

/** A tap that waits longer for its control has missed. */
const patienceMs = 5000;
/** So often a name is looked for on the screen before it is said to be missing. */
const mostLooks = 5;

export interface PhoneOptions {
	/** Where the app is served. */
	address: string;
	/** What the agent can pick lies here, and what the app saves. */
	files: string;
	isShown: boolean;
}

/** A phone of the agent's own, with the app on it. */
export class AgentPhone {
	/** What the app gets when it asks for files. */
	media: string[] = [film];
	page!: Page;
	fingers!: Fingers;
	/** What has happened outside the page since the last answer. */
	#outside: string[] = [];
	#saving: Promise<unknown> = Promise.resolve();
	#last: Promise<unknown> = Promise.resolve();
	#isBroken = false;
	/** What the app stores outlives its browser. */
	readonly #storage = mkdtempSync(join(tmpdir(), "klipora-agent-phone-"));

	constructor(private readonly options: PhoneOptions) {
		process.on("exit", () =>
			rmSync(this.#storage, { recursive: true, force: true }),
		);
	}

	get files(): string {
		return this.options.files;
	}

	async open(): Promise<void> {
		const phone = await chromium.launchPersistentContext(this.#storage, {
			executablePath: findChromium(),
			headless: !this.options.isShown,
			viewport: { width: 390, height: 844 },
			hasTouch: true,
			isMobile: true,
			reducedMotion: "reduce",
			serviceWorkers: "block",
		});
		phone.setDefaultTimeout(patienceMs);
		await knowTour(phone);
		// Here, what is saved would ask a window that nobody sees.
		await phone.addInitScript("delete window.showSaveFilePicker");
		const page = await phone.newPage();
		await page.goto(this.options.address, { timeout: 180_000 });
		await page
			.locator("#splash")
			.waitFor({ state: "detached", timeout: 180_000 });
		this.#follow(page);
		this.page = page;
		this.fingers = await fingersOn(page);
	}

	#follow(page: Page): void {
		this.#isBroken = false;
		page.on("crash", () => {
			this.#isBroken = true;
		});
		page.on("filechooser", async (chooser) => {
			const media = chooser.isMultiple() ? this.media : this.media.slice(0, 1);
			const names = media.map((path) => basename(path)).join(", ");
			await chooser.setFiles(media).then(
				() => this.#outside.push(`The app asked for files and got ${names}.`),
				(error) =>
					this.#outside.push(`The app could not get ${names}: ${error}`),
			);
		});
		page.on("download", (download) => {
			const name = download.suggestedFilename();
			// One after the other, so that files of one name get names of their own.
			this.#saving = this.#saving
				.then(() => this.#keep(name, (path) => download.saveAs(path)))
				.catch((error) =>
					this.#outside.push(`The app could not save ${name}: ${error}`),
				);
		});
		// Nothing opens outside the app.
		page.on("popup", (popup) => {
			this.#outside.push(`The app wanted to open ${popup.url()}.`);
			void popup.close();
		});
	}

	async close(): Promise<void> {
		await this.page.context().close();
	}

	/**
	 * Lets one call after the other use the phone, whoever they come from: there is one hand.
	 * Where the browser has ended, it begins anew, and the call fails with that.
	 */
	inTurn<Result>(use: () => Promise<Result>): Promise<Result> {
		const isOpen = () => !this.page.isClosed() && !this.#isBroken;
		const turn = this.#last.then(async () => {
			try {
				if (isOpen()) return await use();
			} catch (error) {
				if (isOpen()) throw error;
			}
			await this.close().catch(() => {});
			await this.open();
			throw new Error(
				"The browser had ended. The app is open again, with what it had stored: take_screenshot shows where it is now.",
			);
		});
		this.#last = turn.catch(() => {});
		return turn;
	}

	async goBack(): Promise<void> {
		await this.page.goBack();
		if (this.page.url().startsWith(this.options.address)) return;
		await this.page.goForward();
		this.#outside.push("That left the app. It was opened again, at home.");
	}

	/** Runs something in the app's page, also right after that was loaded again. */
	async inApp<Result, Input>(
		ask: (input: Input) => Result,
		input?: Input,
	): Promise<Awaited<Result>> {
		await this.page.waitForFunction(() => "agentPage" in globalThis);
		return (await this.page.evaluate(
			ask as never,
			input as never,
		)) as Awaited<Result>;
	}

	callApp(name: string, input: unknown): Promise<Outcome> {
		return this.inApp(({ name, input }) => agentPage.tools.call(name, input), {
			name,
			input,
		});
	}

	/** Does something with the app, and tells all that came of it. */
	async act(did: string, action: () => Promise<unknown>): Promise<string> {
		await this.inApp(() => agentPage.beginToWatch());
		const before = await this.screen();
		await action();
		const inside = await this.inApp(() => agentPage.whatHappened());
		await this.#saving;
		return [
			did,
			...this.#outside.splice(0),
			...inside,
			...screenChanges(before, await this.screen()),
		].join("\n");
	}

	/** All that can be read and touched, each with its mark; nothing that lies under a dialog. */
	async screen(): Promise<string> {
		const layers = this.page.locator("#root > :not([inert])");
		const parts: string[] = [];
		for (const layer of await layers.all())
			parts.push(await layer.ariaSnapshot({ mode: "ai" }).catch(() => ""));
		// Marks lead only to what was there when the page was last read as a whole.
		await this.page.ariaSnapshot({ mode: "ai" });
		return parts.filter(Boolean).join("\n");
	}

	/** One thing on the screen, by its name or its mark. */
	async find(wanted: string): Promise<Locator> {
		const isMark = /^(f\d+)?e\d+$/.test(wanted);
		for (let looks = 1; ; looks++) {
			const screen = await this.screen();
			try {
				return this.page.getByRef(isMark ? wanted : markOf(wanted, screen));
			} catch (error) {
				if (looks === mostLooks) throw error;
				// On a busy machine what a tap has opened comes late.
				await this.page.waitForTimeout(500);
			}
		}
	}

	async #keep(
		name: string,
		save: (path: string) => Promise<unknown>,
	): Promise<void> {
		const folder = join(this.files, "saved");
		await mkdir(folder, { recursive: true });
		const end = extname(name);
		const stem = basename(name, end);
		let path = join(folder, `${stem}${end}`);
		for (let copy = 2; existsSync(path); copy++)
			path = join(folder, `${stem} ${copy}${end}`);
		await save(path);
		this.#outside.push(`The app saved ${path}.`);
	}
}
