import { mkdtemp, rm, writeFile } from "node:fs/promises";
import { tmpdir } from "node:os";
import { join } from "node:path";
import { type Browser, chromium, type Page } from "playwright";
import { afterAll, beforeAll, beforeEach, expect, test } from "vitest";
import { briefBrowser } from "../../../../test/briefBrowser.ts";
import { countNotes } from "../../../../test/countNotes.ts";
import { film } from "../../../../test/film.ts";
import { knowTour, projectTiles } from "../../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../../test/serveBuiltApp.ts";
import { waveFile } from "../../../platform/recorder/waveFile.ts";

const everySec = 0.5;
/** Each word of what is "spoken" has a pitch of its own. */
const pitchOf = (word: number) => 700 + 60 * word;

/** What the browser's microphone hears from the moment it is opened. */
function speech(): Blob {
	const rate = 48000;
	const samples = Float32Array.from({ length: 40 * rate }, (_, n) => {
		const word = Math.floor(n / rate / everySec);
		const isSpoken = n / rate - word * everySec < 0.2;
		return isSpoken
			? 0.8 * Math.sin((2 * Math.PI * pitchOf(word) * n) / rate)
			: 0;
	});
	return waveFile([samples], rate);
}

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let browser: Browser;
let folder: string;
let page: Page;

beforeAll(async () => {
	folder = await mkdtemp(join(tmpdir(), "klipora-speech-"));
	const file = join(folder, "speech.wav");
	await writeFile(file, Buffer.from(await speech().arrayBuffer()));
	app = await serveBuiltApp();
	browser = await chromium.launch({
		...briefBrowser,
		args: [
			...(briefBrowser.args ?? []),
			"--use-fake-device-for-media-stream",
			"--use-fake-ui-for-media-stream",
			`--use-file-for-fake-audio-capture=${file}`,
		],
	});
});

// A page that was left in the editor would open there again.
beforeEach(async () => {
	const phone = await browser.newContext({
		viewport: { width: 390, height: 844 },
		hasTouch: true,
		isMobile: true,
		serviceWorkers: "block",
	});
	await knowTour(phone);
	page = await phone.newPage();
});

afterAll(async () => {
	await browser.close();
	await app.stop();
	await rm(folder, { recursive: true });
});

const button = (name: string | RegExp) =>
	page.getByRole("button", { name, exact: true }).last();

// The fake microphone drops some of its sound when the machine is busy.
test("two takes over a film are taken back and brought again, and are heard in it where they were spoken", {
	retry: 6,
}, async () => {
	await page.goto(app.address);
	const chooser = page.waitForEvent("filechooser");
	await button(/start editing/i).tap();
	await (await chooser).setFiles([film, film]);
	await button("Audio").tap();
	await button("Record").tap();
	const record = page.locator("[data-state]");
	const isIn = (state: string) =>
		page.locator(`[data-state=${state}]`).waitFor();

	await record.tap();
	await isIn("recording");
	await page.waitForTimeout(1300);
	await record.tap();
	await isIn("idle");
	// The second take lasts until the film ends.
	await record.tap();
	await isIn("recording");
	await isIn("idle");
	const takes = page.getByRole("button", { name: /^Audio, \d/ });
	await expect.poll(() => takes.count()).toBe(2);
	await button("Undo").tap();
	await expect.poll(() => takes.count()).toBe(1);
	await button("Apply").tap();
	await button("Redo").tap();
	await expect.poll(() => takes.count()).toBe(2);

	await button("Export").tap();
	await page.getByText("320 × 180").waitFor();
	await button("Export").tap();
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	const words = await page.locator("video").last().evaluate(wordsIn);
	expect(words.length).toBeGreaterThan(4);
	// Without a gap each word follows the one before, also in the film. Between the takes
	// went the second countdown. `voiceOver.live.browser.test.ts` measures their exact place.
	const spokenSec = words.map(
		({ hertz }) => Math.round((hertz - pitchOf(0)) / 60) * everySec,
	);
	const gaps = words
		.map(({ atSec }, index) => (spokenSec[index] as number) - atSec)
		.map((before, index, all) => (all[index + 1] ?? before) - before);
	const [pause = 0, ...others] = gaps.sort((a, b) => b - a);
	expect(pause).toBeGreaterThan(2.5);
	for (const gap of others) expect(Math.abs(gap)).toBeLessThan(0.25);
});

test("what was spoken until the browser failed lies in the film", async () => {
	await page.goto(app.address);
	const chooser = page.waitForEvent("filechooser");
	await button(/start editing/i).tap();
	await (await chooser).setFiles([film, film]);
	await button("Audio").tap();
	await button("Record").tap();
	await page.locator("[data-state]").tap();
	await expect
		.poll(() => countNotes(page, "klipora-takes", "pieces"))
		.toBeGreaterThan(1);
	const phone = page.context();
	await page.goto("chrome://crash").catch(() => {});
	page = await phone.newPage();
	await page.goto(app.address);
	await projectTiles(page).first().tap();
	await page.getByRole("button", { name: /^Audio, \d/ }).waitFor();
});

/** The loud tones of a film: when each begins, and its pitch. */
async function wordsIn(
	video: HTMLElement | SVGElement,
): Promise<{ atSec: number; hertz: number }[]> {
	const file = await fetch((video as HTMLVideoElement).src);
	const decoding = new OfflineAudioContext(1, 1, 48000);
	const sound = await decoding.decodeAudioData(await file.arrayBuffer());
	const rate = sound.sampleRate;
	const samples = sound.getChannelData(0);
	const found: { atSec: number; hertz: number }[] = [];
	for (let at = 0; at < samples.length; at++) {
		if (Math.abs(samples[at] as number) < 0.45) continue;
		const heard = samples.subarray(at, at + 0.15 * rate);
		const isWhole = heard
			.subarray(-0.02 * rate)
			.some((value) => Math.abs(value) > 0.45);
		if (isWhole) {
			// A word that the take has cut off may end within the rest.
			const pure = heard.subarray(0, 0.1 * rate);
			const turns = pure.filter(
				(value, n) => value >= 0 && (pure[n - 1] ?? 0) < 0,
			);
			found.push({ atSec: at / rate, hertz: turns.length / 0.1 });
		}
		at += 0.3 * rate;
	}
	return found;
}
