/*
 * Drives the editor with taps, keys and the back button, and checks what can be read or measured
 * on the page: clip lengths, tool names, dialogs and places. Each test gets its own film from
 * editFilm, which starts as one clip of 00:03. Within a test the order of steps matters, because
 * later ones build on the playhead, the selection and the undo steps that earlier ones left. What
 * a tap brings about is mostly polled for, as it may show only after a while.
 */
import { fileURLToPath } from "node:url";
import { beforeEach, expect, test } from "vitest";
import { editFilm, page, pick, tap, tapInBar } from "../../../test/phone.ts";

// The editor as it is in the hand: the built app, a phone's screen, taps.

const fileAt = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const photo = fileAt("../../../engine/media/fixtures/turned.jpg");

beforeEach(() => editFilm());

/** The lengths of the clips, as they are read out. */
const clips = () =>
	page
		.getByRole("button", { name: /, 00:0\d$/ })
		.evaluateAll((all) =>
			all.map((clip) => clip.ariaLabel?.slice(-5)).join(" "),
		);

/**
 * One press moves the playhead by one picture. In this film 25 of them make a second.
 */
async function playheadTo(picture: number): Promise<void> {
	for (let step = 0; step < picture; step++)
		await page.keyboard.press("ArrowRight");
}

test("splits, deletes, duplicates and takes it back", async () => {
	await expect.poll(clips).toBe("00:03");
	await tap("Edit");
	await tap("Split");
	await page.getByText("Move the playhead").waitFor();
	// The playhead was at the start, where there is nothing to cut, so the first Split only gave a
	// hint. Now the 3 seconds fall into 1 and 2.
	await playheadTo(25);
	await tap("Split");
	await expect.poll(clips).toBe("00:01 00:02");
	// The second piece is selected. Then other tools move under the finger.
	const place = await page
		.getByRole("button", { name: "Delete" })
		.boundingBox();
	// These are bare touches at the place measured before, 20 pixels inside the button. The second
	// one lands on whatever has moved there, and must not delete another clip.
	for (const _ of ["first tap", "second tap"])
		await page.touchscreen.tap(Number(place?.x) + 20, Number(place?.y) + 20);
	await expect.poll(clips).toBe("00:01");
	await tap("Undo");
	await expect.poll(clips).toBe("00:01 00:02");
	// Nothing is selected now: it is the clip under the playhead that is meant.
	await tap("Edit");
	await tap("Duplicate");
	// The piece of 2 seconds was copied, and the copy follows it.
	await expect.poll(clips).toBe("00:01 00:02 00:02");
	// Who deletes before the cut is seen means the piece behind it, too.
	await playheadTo(25);
	// Both keys are sent in one go inside the page, so that no wait lies between the cut and the
	// deletion. The cut falls 1 second into the copy: its 2 seconds become 1 and 1, and the latter
	// goes.
	await page.evaluate(() => {
		for (const key of ["s", "Delete"])
			document.body.dispatchEvent(
				new KeyboardEvent("keydown", { key, bubbles: true }),
			);
	});
	await expect.poll(clips).toBe("00:01 00:02 00:01");
});

test("shows a photo in place of a video, which has no sound or speed", async () => {
	await expect.poll(clips).toBe("00:03");
	await tap("Edit");
	await pick("Replace", photo);
	// The photo takes over the 3 seconds of the clip, under the name of its own file.
	await page.getByRole("button", { name: "turned, 00:03" }).waitFor();
	const tools = page.getByRole("toolbar", { name: "Toolbar" });
	await expect.poll(() => tools.innerText()).not.toMatch(/Volume|Speed/);
});

test("a tool's change is kept or dropped as a whole", async () => {
	const isOn = (name: string) =>
		page.getByRole("button", { name, exact: true }).last().isEnabled();
	await expect.poll(clips).toBe("00:03");
	await tap("Edit");
	await tap("Speed");
	await page.getByText("0.5x").tap();
	// Half the speed makes 3 seconds last 6.
	await expect.poll(clips).toBe("00:06");
	await tap("Cancel");
	await expect.poll(clips).toBe("00:03");
	// What was cancelled must not leave a step to undo.
	expect(await isOn("Undo")).toBe(false);

	await tap("Speed");
	await page.getByText("0.25x").tap();
	// The first choice is replaced before Apply, so both together make one step: a single Undo
	// further down leads from 6 seconds back to 3.
	await page.getByText("0.5x").tap();
	await tap("Apply");
	await expect.poll(clips).toBe("00:06");
	await tap("Volume");
	const volume = page.getByRole("slider", { name: "Volume" });
	await volume.fill("150");
	await page.goBack();
	await volume.waitFor({ state: "detached" });
	await tap("Volume");
	// Going back dropped the 150, so the slider stands at its old value.
	expect(await volume.inputValue()).toBe("100");
	// Nothing was changed this time, and Apply must not add a step. Otherwise the Undo below would
	// take back this one and leave the speed.
	await tap("Apply");
	await volume.waitFor({ state: "detached" });
	await expect.poll(() => isOn("Undo")).toBe(true);
	await tap("Undo");
	await expect.poll(clips).toBe("00:03");
	expect(await isOn("Undo")).toBe(false);

	// The clip is still chosen. Another item has nothing to do with what was tried out on it.
	await tap("Volume");
	await tap("Volume: 200%");
	await expect.poll(() => volume.inputValue()).toBe("200");
	await page.getByRole("button", { name: /, 00:03$/ }).tap();
	await volume.waitFor({ state: "detached" });
	// The 200 that was tried out is gone with the tool and left nothing to undo.
	expect(await isOn("Undo")).toBe(false);
});

test("a keyframe lies where the playhead was put, also while the sound plays", async () => {
	await tap("Audio");
	await pick("Upload", fileAt("fixtures/voice.ogg"));
	await page.getByRole("button", { name: /^voice.ogg/ }).waitFor();
	await tap("Add Keyframe");
	// 45 pictures are 1.8 seconds, which is read out as 00:01.
	await playheadTo(45);
	await tap("Volume");
	const volume = page.getByRole("slider", { name: "Volume" });
	await volume.fill("50");
	// Moving the slider starts playback, so the playhead runs on. The second value still has to go
	// to the keyframe at 1.8 seconds instead of making a third.
	await page.getByRole("button", { name: "Pause" }).waitFor();
	await volume.fill("20");
	await tap("Apply");
	const keyframes = page.getByRole("button", { name: /^Keyframe, / });
	await expect
		.poll(() => keyframes.evaluateAll((all) => all.map((k) => k.ariaLabel)))
		.toEqual(["Keyframe, 00:00", "Keyframe, 00:01"]);
});

test("a panel cuts neither the picture nor the controls below it", async () => {
	await tap("Audio");
	await tap("Add");
	// Gives the bottom of the picture, the top and bottom of the play button and the top of the
	// panel, in the order they should have down the screen. As long as one of them is not on the
	// page it gives undefined, and the poll tries again.
	const edges = async () => {
		const [canvas, play, panel] = await Promise.all([
			page.locator("[data-canvas]").boundingBox(),
			page.getByRole("button", { name: "Play" }).boundingBox(),
			page.getByRole("region", { name: "Add Audio" }).boundingBox(),
		]);
		if (!canvas || !play || !panel) return undefined;
		return [
			...[canvas.y + canvas.height, play.y, play.y + play.height],
			panel.y,
		].map(Math.round);
	};
	await expect.poll(edges).toSatisfy((found: number[] | undefined) => {
		// If sorting changes nothing, each edge lies at or below the one before it, so nothing
		// overlaps.
		const sorted = found?.toSorted((a, b) => a - b);
		return !!found && `${found}` === `${sorted}`;
	});
});

test("back leads from an item's tools to its group's, to all groups, and out", async () => {
	const tools = page.getByRole("toolbar", { name: "Toolbar" });
	const words = page.getByPlaceholder("Type your text");
	const onFilm = page.locator("[data-overlay]");
	await tap("Text");
	await tap("Add Text");
	// A text without words is gone with its tool, and nothing else is.
	await expect.poll(() => onFilm.count()).toBe(1);
	await page.goBack();
	await expect.poll(() => tools.innerText()).toMatch(/Stickers/);
	expect(await onFilm.count()).toBe(0);

	await tapInBar("Add Text");
	await words.fill("Hello");
	await tap("Apply");
	await expect.poll(() => tools.innerText()).toMatch(/Duplicate/);
	// Nobody has to write the same once more.
	await tap("Edit");
	await words.fill("Hello you");
	await page.goBack();
	await expect.poll(() => tools.innerText()).toMatch(/Duplicate/);
	// Going back keeps the new words here, whereas a volume that was tried out is dropped.
	expect(await onFilm.getAttribute("aria-label")).toBe("Hello you");
	await page.goBack();
	await expect.poll(() => tools.innerText()).toMatch(/Stickers/);
	await page.goBack();
	await expect.poll(() => tools.innerText()).toMatch(/Effects/);
	await page.goBack();
	await tools.waitFor({ state: "detached" });
});

test("the arrow above the picture leads out at once, whatever group of tools is open", async () => {
	const tools = page.getByRole("toolbar", { name: "Toolbar" });
	await tap("Text");
	await expect.poll(() => tools.innerText()).toMatch(/Stickers/);
	await page.getByRole("button", { name: "Back" }).first().tap();
	await tools.waitFor({ state: "detached" });
});

test("a small film is exported as it is, also after an attempt was stopped, until its files are gone", async () => {
	await tap("Export");
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("progressbar").waitFor();
	// Once the screen has come to rest for a finger, so short a film may be saved.
	const cancel = page.getByRole("button", { name: "Cancel", exact: true });
	// An event sent directly skips the checks that a tap waits for, such as the button standing
	// still.
	await cancel.last().dispatchEvent("click");
	await page.getByRole("progressbar").waitFor({ state: "detached" });
	await expect.poll(clips).toBe("00:03");

	await tap("Export");
	await page.getByText("320 × 180").waitFor();
	await tap("Export");
	await page.getByRole("progressbar").waitFor();
	// Going back during an export asks whether to stop. The question is left unanswered here, and
	// has to close by itself when the film is ready.
	await page.goBack();
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	// Whether to stop is no question any more.
	await page.getByRole("dialog").waitFor({ state: "detached" });
	const video = page.locator("video");
	// From 2 on, the picture at the current time is loaded, and size and length are known.
	await expect
		.poll(() => video.evaluate((it: HTMLVideoElement) => it.readyState))
		.toBeGreaterThan(1);
	const { width, height, seconds } = await video.evaluate(
		(it: HTMLVideoElement) => ({
			width: it.videoWidth,
			height: it.videoHeight,
			seconds: it.duration,
		}),
	);
	expect([width, height]).toEqual([320, 180]);
	// One decimal digit allows a difference of less than 0.05 seconds.
	expect(seconds).toBeCloseTo(3, 1);

	// One that fails says what to do, and may be tried again.
	await page.goBack();
	await video.waitFor({ state: "detached" });
	await expect.poll(clips).toBe("00:03");
	// Deletes each file of more than 10,000 bytes from the page's private storage, folder by
	// folder. Smaller files stay.
	await page.evaluate(async () => {
		const remove = async (folder: FileSystemDirectoryHandle) => {
			for await (const entry of folder.values())
				if (entry.kind === "directory") await remove(entry);
				else if ((await entry.getFile()).size > 10_000)
					await folder.removeEntry(entry.name);
		};
		await remove(await navigator.storage.getDirectory());
	});
	await tap("Export");
	await tap("Export");
	await page.getByText(/^This can't be read: .*Video/).waitFor();
	await tap("Try Again");
	// Trying again leads back to the choices before the export, where the size is shown.
	await page.getByText("320 × 180").waitFor();
});
