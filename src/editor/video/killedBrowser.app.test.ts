/*
 * Checks that work survives when the browser process dies without warning. Each test opens the
 * served app, works in a project, kills the browser and starts it again, then compares what the
 * new session shows with what the old one had shown. A recorder in the page reports the timeline's
 * changes with their times, and it has to be in place before the app loads. The tests share one
 * browser profile, so projects of earlier tests are still there in later ones.
 */
import { readFile, truncate, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { fileURLToPath } from "node:url";
import type { Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { countNotes } from "../../../test/countNotes.ts";
import { film } from "../../../test/film.ts";
import { killableBrowser } from "../../../test/killableBrowser.ts";
import { projectTiles } from "../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";

// The whole browser is killed while someone works. `KILLS=100` does it a hundred times.

const { KILLS } = process.env;
/**
 * Also stretches the time limit of the long test: 3 kills allow 60 000 + 3 × 60 000 = 240 000 ms.
 */
const kills = Number(KILLS ?? 3);

/**
 * What is older than this is there after any kill. Beside other tests, the browser itself may
 * have to wait for its turn for longer than that.
 */
const safeMs = KILLS ? 1000 : 5000;

const fileAt = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const photo = fileAt("../../../engine/media/fixtures/turned.jpg");

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let browser: Awaited<ReturnType<typeof killableBrowser>>;
/** Takes a while to copy. */
let largeFilm: string;

beforeAll(async () => {
	app = await serveBuiltApp();
	browser = await killableBrowser();
	largeFilm = join(browser.profile, "Holiday.mp4");
	// 1 << 29 bytes are 512 MiB.
	await makeLargeFilm(largeFilm, 1 << 29);
});

afterAll(async () => {
	browser.kill();
	await browser.remove();
	await app.stop();
});

/** The same film with nothing but room behind it. */
async function makeLargeFilm(path: string, room: number): Promise<void> {
	// An MP4 box starts with its size in four bytes, then its type; players skip a box of type
	// "free".
	const box = Buffer.alloc(8);
	box.writeUInt32BE(room, 0);
	box.write("free", 4);
	const start = await readFile(film);
	await writeFile(path, Buffer.concat([start, box]));
	// Lengthens the file with zeros. The size of a box counts its own 8 header bytes, so the box
	// ends exactly where the file does.
	await truncate(path, start.length + room);
}

const pause = (ms: number) => new Promise((done) => setTimeout(done, ms));

/**
 * A value that is passed several times is drawn more often: three of five arguments make it 3 in
 * 5.
 */
const oneOf = <T>(...all: readonly T[]) =>
	all[Math.floor(Math.random() * all.length)] as T;

/** Every state that the timeline showed: its clips with their widths. */
class Timeline {
	/**
	 * In order of arrival, with times of the page's clock. They are compared with `Date.now()` of
	 * the test, so both must run on one machine.
	 */
	readonly #seen: { state: string; at: number }[] = [];

	async watch(page: Page): Promise<void> {
		// The page tells the time: on a busy machine, its word takes a while to come here.
		await page.exposeFunction("timelineShows", (state: string, at: number) =>
			this.#seen.push({ state, at }),
		);
		// Runs in a document before the app's own scripts, but only in those loaded after this
		// call.
		await page.addInitScript(() => {
			const { timelineShows } = window as unknown as {
				timelineShows(state: string, at: number): void;
			};
			let last = "";
			const look = () => {
				const items = document.querySelectorAll<HTMLElement>("[data-item]");
				// Two items read like "a 120, b 80"; the tests take a comma as the sign of more
				// than one clip.
				const state = Array.from(
					items,
					({ dataset, offsetWidth }) => `${dataset.item} ${offsetWidth}`,
				).join(", ");
				// An empty timeline is neither reported nor remembered, so leaving the editor and
				// coming back to the same clips adds no entry.
				if (state && state !== last) timelineShows(state, Date.now());
				last = state || last;
				requestAnimationFrame(look);
			};
			look();
		});
	}

	get now(): string | undefined {
		return this.#seen.at(-1)?.state;
	}

	/** What it showed at that time and since. */
	since(time: number): string[] {
		// The state in force at that time was reported before it. With entries at 100, 200 and
		// 300, a time of 250 gives those of 200 and 300. If nothing is that old, -1 becomes 0 and
		// everything counts.
		const first = this.#seen.findLastIndex(({ at }) => at <= time);
		return this.#seen.slice(Math.max(0, first)).map(({ state }) => state);
	}

	hasChanged(after: number, before: number): boolean {
		return this.#seen.some(({ at }) => at > after && at <= before);
	}

	async shows(states: readonly string[]): Promise<boolean> {
		// Gives the page about three seconds to get there, as clips may appear one after another.
		for (let tries = 0; tries < 30; tries++) {
			if (states.includes(this.now ?? "")) return true;
			await pause(100);
		}
		return false;
	}
}

async function start(): Promise<{ page: Page; timeline: Timeline }> {
	const page = await browser.start();
	const timeline = new Timeline();
	await timeline.watch(page);
	await page.goto(app.address);
	return { page, timeline };
}

async function choose(page: Page, button: RegExp, files: string[]) {
	// The wait has to begin before the tap, or the event could pass unheard.
	const [chooser] = await Promise.all([
		page.waitForEvent("filechooser"),
		page.getByRole("button", { name: button }).first().tap(),
	]);
	await chooser.setFiles(files);
}

const pick = (page: Page, files: string[]) =>
	choose(page, /^start editing/i, files);

/** Opens the project that was edited last, and brings what it misses. */
async function goOn(page: Page, timeline: Timeline): Promise<void> {
	await projectTiles(page).first().tap();
	await expect.poll(() => timeline.now).toBeDefined();
	const missing = page.getByRole("region", { name: "missing" });
	// One file per round. The next name is read only once the list is shorter, or the same file
	// would be chosen twice.
	while (await missing.count()) {
		const name = await missing
			.getByText(/\.(mp4|jpg)$/)
			.first()
			.innerText();
		const left = await missing.getByRole("listitem").count();
		// Knows only the files picked by the tests that come through here; another one has to be
		// added to this list.
		const file = [film, photo, largeFilm].find((path) => path.endsWith(name));
		await choose(page, /^choose again$/i, [file as string]);
		await expect
			.poll(() => missing.getByRole("listitem").count())
			.toBeLessThan(left);
	}
}

/** Resolves once no kill takes the edits away that the page shows: that is some milliseconds later. */
async function whenNoted(page: Page): Promise<void> {
	// The timeout runs after the frame's callbacks, so the notes are not counted before the page
	// has had a turn to draw.
	await page.evaluate(
		() =>
			new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn))),
	);
	await countNotes(page, "klipora-edits", "changes");
}

test("a film that was still being copied is asked for again, and all is as it was", async () => {
	const longFilm = join(browser.profile, "Wedding.mp4");
	// Written as a power because `1 << 31` is negative in JavaScript. 2 GiB still fits the
	// unsigned 32-bit size of the box.
	await makeLargeFilm(longFilm, 2 ** 31);
	const first = await start();
	await pick(first.page, [longFilm]);
	await expect.poll(() => first.timeline.now).toBeDefined();
	await first.page.getByRole("button", { name: "Edit", exact: true }).tap();
	await first.page.getByRole("button", { name: "Duplicate" }).tap();
	await expect.poll(() => first.timeline.now).toContain(",");
	await whenNoted(first.page);
	browser.kill();

	const { page, timeline } = await start();
	await projectTiles(page).first().tap();
	const notice = page.getByText("1 file is missing");
	await notice.waitFor();
	await page.getByRole("button", { name: "Not Now" }).tap();
	await notice.tap();
	await choose(page, /^choose again$/i, [longFilm]);
	await notice.waitFor({ state: "detached" });
	await expect.poll(() => timeline.now).toBe(first.timeline.now);
	browser.kill();
});

/** Stores much in another database of the app, each piece down to the disk. */
function keepDiskBusy(page: Page): Promise<void> {
	return page.evaluate(async () => {
		const opening = indexedDB.open("others", 1);
		// Writing transactions on one store wait for each other; those on different stores can
		// overlap.
		const stores = Array.from({ length: 500 }, (_, at) => `store ${at}`);
		opening.onupgradeneeded = () => {
			for (const store of stores) opening.result.createObjectStore(store);
		};
		await new Promise((opened) => {
			opening.onsuccess = opened;
		});
		// Random bytes can't be compressed away, and one call fills at most 65 536 of them.
		const bytes = crypto.getRandomValues(new Uint8Array(60_000));
		// 8 × 500 pieces of 60 000 bytes make 240 MB. No transaction is awaited, so this can
		// return while they are still being written, and the next edit has to compete with them.
		for (let round = 0; round < 8; round++)
			for (const store of stores) {
				const options = { durability: "strict" } as const;
				const writing = opening.result.transaction(store, "readwrite", options);
				writing.objectStore(store).put(bytes, round);
				writing.commit();
			}
	});
}

test("an edit is kept at once, also while the disk is busy with other things", async () => {
	const first = await start();
	await pick(first.page, [film]);
	await expect.poll(() => first.timeline.now).toBeDefined();
	// Moves the playhead off the start, so that the split leaves a clip on either side.
	for (let steps = 0; steps < 9; steps++)
		await first.page.keyboard.press("ArrowRight");
	await first.page.keyboard.press("s");
	await expect.poll(() => first.timeline.now).toContain(",");
	// Its file is written by then.
	await pause(3000);
	await keepDiskBusy(first.page);
	await first.page.keyboard.press("Delete");
	await expect.poll(() => first.timeline.now).not.toContain(",");
	// The time an edit has to reach the disk beside all the other writing.
	await pause(1000);
	browser.kill();

	const { page, timeline } = await start();
	await goOn(page, timeline);
	expect(timeline.now).toBe(first.timeline.now);
	browser.kill();
});

/** The last key that was pressed: its edit may be kept before it is seen. */
let lastKey = "";

/** In a hurry, or not. */
async function edit(page: Page): Promise<void> {
	const longestPause = oneOf(0, 100, 1500);
	// Ends only by failing: once the browser is killed, the next key press rejects, and the caller
	// catches that.
	for (;;) {
		for (let steps = Math.random() * 20; steps > 0; steps--)
			await page.keyboard.press(oneOf("ArrowRight", "ArrowRight", "ArrowLeft"));
		// Set before the key goes out, since the kill may come while it is being pressed.
		lastKey = oneOf(
			"s",
			"s",
			"s",
			"Control+d",
			"Control+d",
			"Delete",
			"Control+z",
			"Control+z",
			"Control+y",
		);
		await page.keyboard.press(lastKey);
		await pause(Math.random() * longestPause);
	}
}

async function exportFilm(page: Page): Promise<void> {
	// Both steps tap a button of the same name; the last one on the page is taken, which is the
	// one in the settings once they are open.
	for (const _ of ["asks for the settings", "begins"]) {
		await page
			.getByRole("button", { name: "Export", exact: true })
			.last()
			.tap();
		await pause(300);
	}
}

async function pickAnew(page: Page): Promise<void> {
	await page.goBack();
	await pick(page, oneOf([film], [largeFilm], [photo, largeFilm, film]));
}

test(
	`nothing is lost in ${kills} kills of the browser`,
	async () => {
		let { page, timeline } = await start();
		await pick(page, [film]);
		await expect.poll(() => timeline.now).toBeDefined();
		for (let kill = 1; kill <= kills; kill++) {
			const work =
				kill === 1 ? edit : oneOf(edit, edit, edit, exportFilm, pickAnew);
			const began = Date.now();
			lastKey = "";
			// Caught right here, because the kill makes the work reject before anybody awaits it.
			const working = work(page).catch(() => {});
			await pause(Math.random() * 6000);
			browser.kill();
			const killed = Date.now();
			// Until the old work has stopped, it could still change `lastKey`, which is read
			// below.
			await working;

			const before = timeline;
			({ page, timeline } = await start());
			await goOn(page, timeline);
			// Any of these may be found. For a kill at 20 000 with 5000 ms to be safe, that is the
			// state shown at 15 000 and each one after it.
			const kept = before.since(killed - safeMs);
			if (await timeline.shows(kept)) continue;
			// Nobody had seen the new project yet: it may be there or not.
			const isUnseen = !before.hasChanged(began, killed - safeMs);
			if (work === pickAnew && isUnseen) continue;
			const found = timeline.now;
			// The last key's edit may have been stored without being seen. Then one step back, or
			// forward if that key was an undo, must lead to the last state that was shown.
			const isUndone = lastKey === "Control+z";
			await page.keyboard.press(isUndone ? "Control+y" : "Control+z");
			const what = `kill ${kill}, ${killed - began} ms into "${work.name}"`;
			expect(
				await timeline.shows(kept.slice(-1)),
				`${what}, left ${found}, not one of ${kept.join(" | ")}`,
			).toBe(true);
		}
		// Opens each project once more, as a kill might have spoiled one that was not the latest.
		await page.goBack();
		const count = await projectTiles(page).count();
		for (let project = 0; project < count; project++) {
			await projectTiles(page).nth(project).tap();
			await page.locator("[data-item]").first().waitFor();
			await page.goBack();
		}
		browser.kill();
	},
	60_000 + kills * 60_000,
);

test("words that nobody has kept yet are there again", async () => {
	const { page, timeline } = await start();
	await pick(page, [film]);
	await expect.poll(() => timeline.now).toBeDefined();
	const tap = async (name: string) => {
		// The bar hears two quick taps as one.
		await pause(600);
		await page.getByRole("button", { name, exact: true }).last().tap();
	};
	await tap("Text");
	await tap("Add Text");
	await page.getByPlaceholder("Type your text").fill("Almost done");
	// The text is not applied: a stored draft is all that the next session can restore it from.
	await expect
		.poll(() => countNotes(page, "klipora-text-drafts", "drafts"))
		.toBe(1);
	browser.kill();

	const next = await start();
	await goOn(next.page, next.timeline);
	const words = next.page.locator("[data-item] span[dir=auto]");
	await expect.poll(() => words.allTextContents()).toEqual(["Almost done"]);
	browser.kill();
});
