/*
 * Drives the built app with Playwright, from choosing files to the downloads and projects that
 * come of it. Each test starts from a newly loaded home; `pick` answers the browser's file
 * chooser, and `timeline` tells whether the video editor is open. Within a test each step starts
 * from the screen the one before has left, so their order matters, and the waits between taps keep
 * a tap from landing on the former screen.
 */
import { readFile } from "node:fs/promises";
import type { Page } from "playwright";
import { beforeEach, expect, test } from "vitest";
import { film, oldFilm } from "../../test/film.ts";
import {
	address,
	page,
	phone,
	recentProjects,
	seeProjects,
	tap,
} from "../../test/phone.ts";
import { fingersOn } from "../../test/touch.ts";

// From home to a saved film and back the next day: the built app, a phone's screen, taps.

beforeEach(async () => {
	// The device's own window for choosing a place can't be tapped from here.
	await page.addInitScript("delete window.showSaveFilePicker");
	// Comes after the init script, which only affects pages loaded later; it runs again at each
	// reload.
	await page.goto(address);
});

const startButton = () => page.getByRole("button", { name: /choose videos/i });

/**
 * Only the video editor has it, so its count also tells that no editor, or just one, is open.
 */
const timeline = () => page.getByRole("region", { name: "Timeline" });

async function pick(
	files: Parameters<Page["setInputFiles"]>[1],
	button = startButton(),
) {
	// Listening starts before the tap, or the event could pass unheard. It isn't awaited yet,
	// since without the tap it would never come.
	const chooser = page.waitForEvent("filechooser");
	await button.tap();
	await (await chooser).setFiles(files);
}

test("a film is made, saved, found again after a reload, renamed and deleted", async () => {
	await pick(film);
	await timeline().waitFor();
	await tap("Export");
	// The button that leads here is called Export as well; the size shows that the next tap meets
	// the second one.
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	const download = page.waitForEvent("download");
	await tap("Save");
	const saved = await download;
	expect(saved.suggestedFilename()).toMatch(/^Klipora_\d{8}_\d{6}\.mp4$/);
	// An MP4 file begins with four bytes of length and then the name of its first box, so bytes 4
	// to 7 must read `ftyp`.
	expect((await readFile(await saved.path())).toString("latin1", 4, 8)).toBe(
		"ftyp",
	);
	await page.getByText("Saving to your downloads").waitFor();

	await page.goBack();
	await timeline().waitFor();
	await page.goBack();
	await recentProjects().waitFor();
	await page.reload();
	await seeProjects();
	const panel = page.getByRole("dialog", { name: "Projects" });
	const items = panel.locator("[aria-pressed]");
	// The project and the film saved from it are separate items.
	await expect.poll(() => items.count()).toBe(2);
	// Both locators are evaluated anew at each use, so they still fit after items have come or
	// gone.
	const savedFilm = items.filter({ has: page.getByLabel("Video") });
	const project = items.filter({ hasNot: page.getByLabel("Video") });
	for (const item of [project, savedFilm]) {
		await item.getByText("00:03").waitFor();
		await item.locator("img").waitFor();
	}
	// What was edited last waits to be opened.
	await tap("Edit");
	await page.getByRole("button", { name: /, 00:03$/ }).waitFor();
	// Changes the project after its export, which makes the saved film outdated for the next step.
	await tap("Mute");
	await page.goBack();

	// The film that was saved is not what the project shows now.
	await seeProjects();
	// Because of the change this leads to the export again, not straight to a download.
	await tap("Save");
	// The editor has a button of that name, too.
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	await page.goBack();
	await timeline().waitFor();
	await page.goBack();
	await seeProjects();
	// Now the export matches the project, so Save hands it out at once.
	const newFilm = page.waitForEvent("download");
	await tap("Save");
	await newFilm;
	await tap("Rename");
	await page.getByRole("textbox").fill("Sea & Sun 🏖️");
	await tap("Done");
	await project.getByText("Sea & Sun 🏖️").waitFor();
	// Three items are there: the project and two saved films. The project is still selected and
	// goes first; after that a saved film has to be selected before each deletion.
	for (const left of [2, 1, 0]) {
		if (left < 2) await savedFilm.first().tap();
		await tap("Delete");
		await page.getByText("This can't be undone").waitFor();
		await tap("Delete");
		await expect.poll(() => items.count()).toBe(left);
		// The question must be gone, or the next round would take the old one for its own.
		await page.getByText("This can't be undone").waitFor({ state: "detached" });
	}
	await page.getByText("No projects yet").waitFor();
	await tap("Close");
	await panel.waitFor({ state: "detached" });
	// What was deleted must also be gone from storage, not just from the screen.
	await page.reload();
	await startButton().waitFor();
	expect(await recentProjects().count()).toBe(0);
});

test("closing the chooser leaves home as it was, and two taps open only one", async () => {
	let choosers = 0;
	page.on("filechooser", () => choosers++);
	for (let time = 0; time < 2; time++) {
		const chooser = page.waitForEvent("filechooser");
		// Both clicks happen within one call in the page, so no time passes between them as it
		// would with two taps.
		await startButton().evaluate((button: HTMLElement) => {
			button.click();
			button.click();
		});
		await (await chooser).setFiles([]);
	}
	// Two rounds of two clicks: four choosers would mean that the second click counted, too.
	expect(choosers).toBe(2);
	await pick(film);
	await timeline().waitFor();
});

test("a film that shows a tool leads to that tool, once", async () => {
	await pick(film, page.getByRole("button", { name: "Filters", exact: true }));
	const panel = page.getByRole("region", {
		name: "Filters",
		exact: true,
	});
	await panel.getByText("Summer").waitFor();
	await tap("Cancel");
	await timeline().waitFor();
	// Out of the group of tools, then out of the film.
	await page.goBack();
	await page.getByRole("button", { name: "Ratio" }).waitFor();
	await page.goBack();
	await recentProjects().waitFor();
	await pick(film);
	await timeline().waitFor();
	// The tool belonged to the first choice only; a film chosen with the plain button must not
	// open it again.
	expect(await panel.count()).toBe(0);
});

test.each([
	["photo", "engine/models/fixtures/astronaut.jpg"],
	["film", film],
])(
	"what shows a tool of both editors opens a %s with it",
	async (kind, file) => {
		await pick(file, page.getByRole("button", { name: "Eraser", exact: true }));
		await page.getByRole("region", { name: "Eraser", exact: true }).waitFor();
		// Its own group lies behind it.
		await tap("Cancel");
		await page.getByRole("button", { name: "Text Eraser" }).waitFor();
		// A photo opens in the photo editor, which has no timeline.
		expect(await timeline().count()).toBe(kind === "film" ? 1 : 0);
	},
);

test("the films above go on before the first one, round and round", async () => {
	await startButton().waitFor();
	/** The film that rests in the middle. */
	const inSight = () =>
		page.evaluate(() => {
			const film = document.elementFromPoint(195, 200)?.closest("button");
			const { left = 0, width = 0 } = film?.getBoundingClientRect() ?? {};
			// A film with its left edge at 20 and a width of 350 has its middle at 195 and rests;
			// at 24 the middle is 199, so it is still moving and gives undefined.
			const isResting = Math.abs(left + width / 2 - 195) < 1;
			return isResting ? film?.getAttribute("aria-label") : undefined;
		});
	const finger = await fingersOn(page);
	const seen = [await inSight()];
	for (let turn = 0; turn < 4; turn++) {
		// A drag to the right brings in the film before, so the very first turn already has to go
		// round the end.
		await finger.drag([
			[80, 200],
			[320, 200],
		]);
		// Waits until a film rests that isn't the former one; undefined means that they still
		// move.
		await expect
			.poll(async () => [undefined, seen.at(-1)].includes(await inSight()))
			.toBe(false);
		seen.push(await inSight());
	}
	// Five sights of three films, such as A, C, B, A, C: the last two must equal the first two.
	expect(new Set(seen).size).toBe(3);
	expect(seen.slice(3)).toEqual(seen.slice(0, 2));
});

test("what can't be opened says so, and home stays; the rest opens", async () => {
	const named = (name: string, buffer: Buffer) => ({
		name,
		buffer,
		mimeType: "video/mp4",
	});
	const letter = named("letter.mp4", Buffer.from("Dear Ann,"));
	await startButton().waitFor();
	// Each screen that opens leaves an entry there, also when it closes at once.
	const opened = () => page.evaluate(() => history.length);
	const before = await opened();
	await pick([letter, letter]);
	await page.getByText("This isn't a video or a photo").waitFor();
	// That nothing opens can't be waited for, so a late screen gets half a second to show itself.
	await page.waitForTimeout(500);
	expect(await opened()).toBe(before);

	await pick([letter, named("film.mp4", await readFile(film))]);
	await page.getByText("1 file couldn't be opened").waitFor();
	await timeline().waitFor();
});

test("a photo that can't be read says so, and leaves no project behind", async () => {
	const photoButton = page.getByRole("button", { name: /^edit photo/i });
	const mimeType = "image/jpeg";
	const buffer = Buffer.from("Dear Ann,");
	await pick({ name: "letter.jpg", mimeType, buffer }, photoButton);
	await page.getByText("This kind of file can't be opened here").waitFor();
	await startButton().waitFor();
	expect(await recentProjects().count()).toBe(0);
});

test("two fingers never enlarge the app itself", async () => {
	await startButton().waitFor();
	const fingers = await fingersOn(page);
	// The fingers go from 90 to 270 pixels apart, which would enlarge an ordinary page.
	await fingers.drag(
		[
			[150, 300],
			[60, 300],
		],
		[
			[240, 300],
			[330, 300],
		],
	);
	expect(await page.evaluate(() => visualViewport?.scale)).toBe(1);
});

test("without space, the user learns what will be lost", async () => {
	await startButton().waitFor();
	const devtools = await phone.newCDPSession(page);
	const setQuota = (quotaSize?: number) =>
		devtools.send("Storage.overrideQuotaForOrigin", {
			origin: new URL(address).origin,
			quotaSize,
		});
	await setQuota(1000);
	await pick(film);
	await page.getByText("no space left on your device").first().waitFor();
	// Without a size the override is lifted, and the usual quota holds again.
	await setQuota();
});

test("a film that had to be converted opens no editor over another one", async () => {
	let convert = () => {};
	const isWanted = new Promise<void>((done) => {
		convert = done;
	});
	// Holds back the converter's file until `convert` is called, so the conversion surely outlasts
	// the opening of the second film.
	await page.route(/ffmpeg-core.*wasm/, async (route) => {
		await isWanted;
		await route.continue();
	});
	await pick(oldFilm);
	const converting = page.getByText("Converting your video");
	await converting.waitFor();
	await pick(film);
	await timeline().waitFor();
	convert();
	await page.getByText("Your converted video is now in Projects.").waitFor();
	await converting.waitFor({ state: "detached" });
	// The converted film has become a project, but the editor that was open is still the only one.
	expect(await timeline().count()).toBe(1);
	await page.goBack();
	await seeProjects();
	const items = page.getByRole("dialog", { name: "Projects" });
	await expect.poll(() => items.locator("[aria-pressed]").count()).toBe(2);
});
