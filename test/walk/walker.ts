import type { FileChooser, Locator, Page } from "playwright";
import { type LocaleCode, languageTag } from "../../src/l10n/locales.ts";
import type { MessageKey } from "../../src/l10n/translation.ts";
import { type Texts, textsIn } from "./texts.ts";

/**
 * What is called like this text of the app, in whichever language it is shown; with "…" what
 * only begins with it.
 */
export type Tappable = MessageKey | `${MessageKey}…`;

/** A tap; whatever else leads on is a function. */
export type Step = Tappable | ((walker: Walker) => Promise<unknown>);

export type PickedFiles = Parameters<FileChooser["setFiles"]>[0];

/** Finds its way through the app in any language. */
export class Walker {
	/** Those that the app shows now. */
	texts!: Texts;

	constructor(
		readonly page: Page,
		readonly address: string,
		/** The link in the newest mail to somebody. */
		readonly mailedLink: (to: string) => Promise<URL>,
	) {}

	/** Shows the whole app in this language, with all that is open. */
	async speak(language: LocaleCode): Promise<void> {
		this.texts = await textsIn(language);
		await this.prefer("userPreferences_selectedLocale", language);
		const tag = languageTag(language);
		await this.page.evaluate(async (tag) => {
			const nextFrame = () => new Promise(requestAnimationFrame);
			while (document.documentElement.lang !== tag) await nextFrame();
			// Its letters may have to be fetched, and some texts find their size after that.
			for (let frames = 0; frames < 2; frames++) {
				await nextFrame();
				await document.fonts.ready;
			}
		}, tag);
	}

	/** Sets a preference as another tab does, which all tabs then follow; without a value it goes. */
	async prefer(name: string, value?: string | boolean): Promise<void> {
		await this.page.evaluate(
			async ([name, value]) => {
				const opening = indexedDB.open("preferences");
				await new Promise((opened) => {
					opening.onsuccess = opened;
				});
				const writing = opening.result.transaction("values", "readwrite");
				const values = writing.objectStore("values");
				if (value === undefined) values.delete(name);
				else values.put(value, name);
				await new Promise((written) => {
					writing.oncomplete = written;
				});
				opening.result.close();
				const tabs = new BroadcastChannel("preferences");
				tabs.postMessage(name);
				tabs.close();
			},
			[name, value] as const,
		);
	}

	/** What can be tapped by this name; of several the one that came last. */
	target(step: Tappable): Locator {
		const begins = step.endsWith("…");
		const key = (begins ? step.slice(0, -1) : step) as MessageKey;
		const name = this.texts.pattern(key, begins);
		const roles = ["button", "tab", "link"] as const;
		return roles
			.map((role) => this.page.getByRole(role, { name }))
			.reduce((either, other) => either.or(other))
			.and(this.page.locator(":not([inert] *)"))
			.last();
	}

	async go(step: Step): Promise<void> {
		if (typeof step === "function") await step(this);
		else await this.target(step).tap();
		await this.settle();
	}

	/** Taps what asks for files, and picks these. */
	async pick(step: Tappable, files: PickedFiles): Promise<void> {
		const chooser = this.page.waitForEvent("filechooser");
		await this.target(step).tap();
		await (await chooser).setFiles(files);
	}

	/** Until everything has come in and nothing is on its way any more; what never ends doesn't count. */
	async settle(): Promise<void> {
		await this.page.locator("#splash").waitFor({ state: "detached" });
		await this.page.evaluate(async () => {
			const isMoving = () =>
				document.querySelector("[class*=spinner], [aria-busy=true]") !== null ||
				document
					.getAnimations()
					.some(
						({ playState, effect, timeline }) =>
							playState === "running" &&
							timeline === document.timeline &&
							effect?.getComputedTiming().iterations !== Infinity,
					);
			let changed = performance.now();
			const watch = new MutationObserver(() => {
				changed = performance.now();
			});
			watch.observe(document.body, { subtree: true, childList: true });
			await document.fonts.ready;
			const began = changed;
			let now = began;
			while (now - began < 4000 && (isMoving() || now - changed < 120)) {
				await new Promise((next) => setTimeout(next, 30));
				now = performance.now();
			}
			watch.disconnect();
		});
	}

	/** How many things are open that going back closes. */
	depth(): Promise<number> {
		return this.page.evaluate(() => history.state?.back?.depth ?? 0);
	}

	async backTo(depth: number): Promise<void> {
		for (let tries = 0; (await this.depth()) > depth; tries++) {
			if (tries > 9) throw new Error("There is no way back");
			await this.page.goBack();
			await this.settle();
		}
	}
}
