/*
 * Walks through the whole way from a template to a film in a real browser: choosing clips, paying,
 * signing in, editing, and coming back after the app was closed. Where models are involved, a test
 * starts its own AI service and backend and hooks the backend into the shared app. The service
 * counts the films it has begun and can be slowed down or made to refuse, which lets a test close
 * the page in the middle of the work. Each such test takes its backend out and stops its servers
 * at the end, also when it fails.
 */
import { execFileSync } from "node:child_process";
import { expect, test } from "vitest";
import { startAiService } from "../../../server/testing/testAiService.ts";
import { openTestBackend } from "../../../server/testing/testBackend.ts";
import { film } from "../../../test/film.ts";
import { openGoogle, signInAtGoogle } from "../../../test/google.ts";
import { killableBrowser } from "../../../test/killableBrowser.ts";
import { place, template } from "../../../test/oneTemplate.ts";
import { address, app, page, phone, pick, tap } from "../../../test/phone.ts";
import { openTemplate } from "./openTemplate.testing.ts";

test("two clips make a film that plays, and it outlives the phone's battery", async () => {
	// A browser of its own, as it is killed halfway and started again.
	const phone = await killableBrowser({ serviceWorkers: "block" });
	try {
		let page = await phone.start();
		// Reads "page" at each tap, so it follows the page of the second start.
		const tap = (name: string) =>
			page.getByRole("button", { name, exact: true }).last().tap();
		await openTemplate(page);
		// Waited for before the tap, or the chooser could open unnoticed.
		const chooser = page.waitForEvent("filechooser");
		await tap("Choose 2 Clips");
		await (await chooser).setFiles([film, film]);
		// The position moves past half a second only if the film really plays.
		const playedSec = async () =>
			Number(await page.getByRole("slider", { name: "Position" }).inputValue());
		await expect.poll(playedSec).toBeGreaterThan(0.5);

		await tap("Text");
		await tap("Summer");
		await tap("Edit");
		await page.getByRole("textbox").fill("");
		await page.getByPlaceholder("Summer").fill("Winter");
		await tap("Apply");
		// The new word has to be in the film before the battery goes.
		await page.getByRole("button", { name: "Winter", exact: true }).waitFor();
		phone.kill();

		page = await phone.start();
		await page.goto(address);
		await page.getByRole("button", { name: /Two Days/ }).tap();
		// Home, beneath it, has a button of the same name.
		await expect.poll(playedSec).toBeGreaterThan(0.5);
		await tap("Text");
		await page.getByRole("button", { name: "Winter", exact: true }).waitFor();
	} finally {
		phone.kill();
		await phone.remove();
	}
});

test("where only words are replaced, the film is there at once, keeps its part of a song whatever else was tried, and shows what is put over it", async () => {
	const assetUrl = "assets/home/videos/transitions.mp4";
	// The clip brings its own picture and cannot be replaced, so there is nothing to choose before
	// the film opens.
	const slotInfo = { isReplaceable: false, assetUrl };
	const videoClips = [{ clipId: "clip_0", durationSec: 3, slotInfo }];
	const song = "assets/music/pocket_money.m4a";
	// Three seconds of the song, from 12 to 15: the part that has to survive the trying of songs.
	const audioClips = [
		{
			...{ clipId: "song", durationSec: 3, trimStartSec: 12 },
			slotInfo: { isReplaceable: false, assetUrl: song },
		},
	];
	// Starts at second 2, and the place "over" below belongs to it by overlayId.
	const box = { ...template.snapshot.overlays[0], id: "box", startSec: 2 };
	const snapshot = {
		...template.snapshot,
		videoClips,
		audioClips,
		videoOverlayClips: [{ ...place("over", 1), overlayId: "box" }],
		overlays: [...template.snapshot.overlays, box],
	};
	await openTemplate(page, snapshot, { isOfWords: true });
	const position = page.getByRole("slider", { name: "Position" });
	await expect
		.poll(() => position.inputValue().then(Number))
		.toBeGreaterThan(0);
	await tap("Text");
	await page.getByRole("button", { name: "Summer", exact: true }).waitFor();

	await tap("Audio");
	await tap("Pocket Money");
	await tap("Replace");
	// Its place in the film, and its tile among all songs.
	const named = (song: string) =>
		page.getByRole("button", { name: song, exact: true });
	// Away to another song and back to the first. Each is found twice once it is chosen: in the
	// film and among the songs.
	for (const song of ["Sunny Side", "Pocket Money"]) {
		await tap(song);
		await expect.poll(() => named(song).count()).toBe(2);
	}
	await tap("Apply");
	await named("Replace").waitFor();
	// Back at the same song with the same part, there is no change that could be undone.
	expect(await named("Undo").isDisabled()).toBe(true);

	await tap("Back");
	await named("Clips").tap();
	// From the start, so that a position of 2 or more afterwards comes from the jump to the box
	// that was filled.
	await position.fill("0");
	await pick("1, 1.0s", "engine/models/fixtures/astronaut.jpg");
	await named("Pause").first().waitFor();
	expect(Number(await position.inputValue())).toBeGreaterThanOrEqual(2);
});

// Of the two prompts, one needs a model and costs 4 credits; "Pencil" is drawn on the phone. That
// is why one film is begun, though two places ask for a change.
test("what models film for a template is seen and paid on the way to the film, also by who signs in with another service for it; what the phone draws is free", async () => {
	const google = await openGoogle(phone, address);
	const service = await startAiService();
	const backend = await openTestBackend(address, {
		aiService: service.settings,
		signInServices: { google: google.key },
		welcomeGift: 50,
	});
	app.backend = backend;
	try {
		await openTemplate(page, {
			videoClips: [
				{ ...place("clip_0", 2), lastAiEditPrompt: "In the snow" },
				{ ...place("clip_1", 1), lastAiEditPrompt: "Pencil" },
			],
		});
		await pick("Choose 2 Clips", [film, film]);
		const price = page.getByRole("img", { name: "4 credits", exact: true });
		await price.waitFor();
		// Seeing the price orders nothing yet.
		expect(service.films.begun).toBe(0);
		await page.getByRole("button", { name: /^Continue/ }).tap();
		// Which part the model gets is chosen before it is paid.
		await page.getByRole("heading", { name: "Trim" }).waitFor();
		const strip = page.getByRole("region", { name: "Trim" });
		await strip.hover();
		// Scrolls the strip towards the end of the clip. The place takes 2 of its 3 seconds, so
		// the part now starts about a second in, where the film is green.
		await page.mouse.wheel(1000, 0);
		await page.waitForTimeout(500);
		expect(service.films.begun).toBe(0);
		await tap("Continue");
		await tap("Continue with Google");
		// Whoever goes back from there finds their clips, too.
		await page.getByPlaceholder("Enter any login").waitFor();
		// Leaving for the sign-in unloads the app; the picked clips must have been packed to be
		// here again.
		await page.goBack();
		await page.getByRole("button", { name: /^Continue/ }).tap();
		await page.getByRole("heading", { name: "Trim" }).waitFor();
		await tap("Continue");
		await tap("Continue with Google");
		await signInAtGoogle(page);
		await tap("Get Started");
		// Signing in does not order by itself: the way through Trim is taken once more.
		await page.getByRole("button", { name: /^Continue/ }).tap();
		await page.getByRole("heading", { name: "Trim" }).waitFor();
		await tap("Continue");
		await tap("Pause");
		// Both come as steps of their own.
		const undo = page.getByRole("button", { name: "Undo" });
		// Each result arrives in its own time, so Undo is awaited before each of the two taps.
		for (let step = 0; step < 2; step++) {
			await expect.poll(() => undo.isEnabled()).toBe(true);
			await undo.tap();
		}
		// Still one, although Continue was tapped on three visits to Trim.
		expect(service.films.begun).toBe(1);
		// The film is red, green and blue, a second each.
		const [red = 0, green = 0] = execFileSync(
			"ffmpeg",
			"-v error -i - -frames:v 1 -vf scale=1:1 -f rawvideo -pix_fmt rgb24 -".split(
				" ",
			),
			{ input: await service.films.given.bytes() },
		);
		expect(green).toBeGreaterThan(red + 50);
		// A new page reads the balance afresh: 50 as a gift less 4 for the film.
		const home = await phone.newPage();
		await home.goto(address);
		await home.getByRole("button", { name: "46 credits" }).waitFor();
	} finally {
		app.backend = undefined;
		await backend.close();
		await service.stop();
		google.close();
	}
});

test("what could not be made while the app was closed is no success", async () => {
	const service = await startAiService();
	const backend = await openTestBackend(address, {
		aiService: service.settings,
	});
	app.backend = backend;
	try {
		// Keeps the film unfinished until the page is gone.
		service.films.isSlow = true;
		const filmed = { ...place("clip_0", 2), lastAiEditPrompt: "In the snow" };
		await openTemplate(page, { videoClips: [filmed] });
		await pick("Choose 1 Clip", "engine/models/fixtures/astronaut.jpg");
		await page.getByRole("heading", { name: "Crop" }).waitFor();
		await tap("Continue");
		await page.getByRole("slider", { name: "Position" }).waitFor();
		// Closed any earlier, the page might not have ordered the film yet.
		await expect.poll(() => service.films.begun).toBe(1);
		await page.close();
		// Refuses before it speeds up; the other way round the film could still succeed.
		service.mood = "refuses";
		service.films.isSlow = false;

		const next = await phone.newPage();
		await next.goto(address);
		const offer = next.getByRole("dialog").filter({
			has: next.getByRole("heading", { name: "Processing failed" }),
		});
		await offer.getByRole("button", { name: "Later" }).tap();
		// The failure is told once: after "Later" a reload leaves the mark on the film, but no
		// dialog.
		await next.reload();
		// Awaited first, since an empty page would have no dialogs either.
		await next.getByRole("img", { name: "Processing failed" }).waitFor();
		expect(await next.getByRole("dialog").count()).toBe(0);
	} finally {
		app.backend = undefined;
		await backend.close();
		await service.stop();
	}
});

test("a photo is filmed anew for a template, once, and whoever comes back meanwhile is told", async () => {
	const service = await startAiService();
	const backend = await openTestBackend(address, {
		aiService: service.settings,
	});
	app.backend = backend;
	try {
		service.films.isSlow = true;
		const ordered: string[] = [];
		// Listens on the whole phone, so orders from the closed page and from the next one are
		// counted together.
		phone.on("request", (request) => {
			if (/job_create/.test(request.url())) ordered.push(request.url());
		});
		const filmed = { ...place("clip_0", 2), lastAiEditPrompt: "In the snow" };
		await openTemplate(page, { videoClips: [filmed] });
		await page.getByRole("button", { name: "1, 2.0s, AI" }).waitFor();
		await pick("Choose 1 Clip", "engine/models/fixtures/astronaut.jpg");
		await page.getByRole("heading", { name: "Crop" }).waitFor();
		await page.getByRole("button", { name: "Continue" }).tap();
		await page.getByRole("slider", { name: "Position" }).waitFor();
		await expect.poll(() => service.films.begun).toBe(1);
		await page.close();

		const next = await phone.newPage();
		// Hides the shared helper of that name, because these taps belong to the new page.
		const tap = (name: string | RegExp) =>
			next.getByRole("button", { name }).last().tap();
		await next.goto(address);
		await next.getByRole("heading", { name: "In Progress" }).waitFor();
		await tap("OK");
		// Finished only now, so that the new page has surely met the film in progress.
		service.films.isSlow = false;
		await tap(/Two Days/);
		await tap("1, 2.0s, AI");
		// What a model has made is not replaced by chance.
		const replace = next.getByRole("button", { name: "Replace" });
		// Disabled once the model's film has taken the place of the photo; Undo brings the photo
		// back, and with it Replace.
		await expect.poll(() => replace.isDisabled()).toBe(true);
		await tap("Undo");
		await expect.poll(() => replace.isDisabled()).toBe(false);
		// The second page took up the job of the first instead of ordering, and paying for,
		// another.
		expect(ordered).toHaveLength(1);
	} finally {
		app.backend = undefined;
		await backend.close();
		await service.stop();
	}
});
