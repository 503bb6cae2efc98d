/*
 * Edits films with finger movements and checks the outcome by places measured on the page and,
 * after an export, by the colors of single pictures in the video. The first test converts between
 * pixels and seconds by the width that a second has on the timeline, so it has to stretch the
 * timeline before it measures that width, and must not stretch it again. The second test follows
 * the middle of a clip, relative to the middle of the canvas, through keyframes, undo and a double
 * tap. Helpers that need the page's own canvas or video run inside the page.
 */
import type { Locator, Page } from "playwright";
import { expect, test } from "vitest";
import { editFilm, type PickedFiles, page, pick } from "../../../test/phone.ts";
import { fingersOn } from "../../../test/touch.ts";

const button = (name: string | RegExp) =>
	page.getByRole("button", { name, exact: true }).last();

test("a film is cut, trimmed, laid over and exported with the fingers", async () => {
	const fingers = await fingersOn(page);
	const timeline = page.getByRole("region", { name: "Timeline" });
	const clips = page.getByRole("button", { name: /, 00:0\d$/ });
	const overlay = page.locator("[data-overlay]");
	const selectClip = async (index: number) => {
		const clip = clips.nth(index);
		if ((await clip.getAttribute("aria-pressed")) === "true") return;
		const { x, y } = await placeOf(clip);
		await fingers.tap(x, y);
	};

	await editFilm();
	await until(() => clips.count()).toBe(1);
	// Models and FFmpeg may use several threads.
	expect(await page.evaluate(() => crossOriginIsolated)).toBe(true);

	// Two fingers on the ruler draw the film out.
	const { x: middle, top } = await placeOf(timeline);
	const ruler = top + 10;
	const sizeBefore = (await placeOf(clips)).width;
	// The fingers go from 30 to 90 pixels apart, which is three times as far. The check asks only
	// for more than double.
	await fingers.drag(
		[
			[middle + 20, ruler],
			[middle - 10, ruler],
		],
		[
			[middle + 50, ruler],
			[middle + 80, ruler],
		],
	);
	await until(async () => (await placeOf(clips)).width).toBeGreaterThan(
		sizeBefore * 2,
	);
	// The film is still one clip of 3 seconds, so a third of its width is one second.
	const second = (await placeOf(clips)).width / 3;

	/** Moves the film under the playhead, which rests in the middle. */
	const playheadTo = async (seconds: number) => {
		// A drag may miss its aim a little, so the rest is measured and corrected up to five
		// times, until it is less than a twentieth of a second.
		for (let tries = 0; tries < 5; tries++) {
			const { left } = await placeOf(clips.first());
			// The first clip has to begin as many seconds to the left of the middle as the
			// playhead is to show. At the start, second 1 gives a way of minus one second's width,
			// so the finger goes left.
			const way = middle - seconds * second - left;
			if (Math.abs(way) < second / 20) return;
			// A finger has to move a little before it scrolls.
			const from = middle - way / 2;
			await fingers.drag([
				[from, ruler],
				[from + way + 6 * Math.sign(way), ruler],
			]);
		}
	};

	await button("Edit").tap();
	// Cuts at 1 and 2 leave three pieces of one second each. The middle one is deleted next, so
	// the film lasts 2 seconds.
	for (const seconds of [1, 2]) {
		await playheadTo(seconds);
		await button("Split").tap();
		await until(() => clips.count()).toBe(seconds + 1);
	}
	await selectClip(1);
	await button("Delete").tap();
	await until(() => clips.count()).toBe(2);

	await selectClip(1);
	const end = await placeOf(page.locator("[data-edge=end]"));
	// Takes half a second off the last clip, which leaves about 1.5 seconds of film. The limit of
	// 0.7 gives the finger some room.
	await fingers.drag([
		[end.x, end.y],
		[end.x - second / 2, end.y],
	]);
	await until(
		async () => (await placeOf(clips.nth(1))).width / second,
	).toBeLessThan(0.7);

	await playheadTo(0.5);
	await pick("Overlay", await whitePhoto(page));
	await until(() => overlay.count()).toBe(1);
	const added = await placeOf(overlay);
	await fingers.drag([
		[added.x, added.y],
		[added.x - 60, added.y + 30],
	]);
	const moved = await placeOf(overlay);
	// A precision of -1 allows a difference of less than 5 pixels.
	expect(moved.x - added.x).toBeCloseTo(-60, -1);
	expect(moved.y - added.y).toBeCloseTo(30, -1);
	// From 40 to 60 pixels apart: the photo grows by half.
	await fingers.drag(
		[
			[moved.x - 20, moved.y],
			[moved.x - 30, moved.y],
		],
		[
			[moved.x + 20, moved.y],
			[moved.x + 30, moved.y],
		],
	);
	const sized = await placeOf(overlay);
	expect(sized.width / moved.width).toBeCloseTo(1.5, 1);

	const state = () =>
		page.locator("[data-item], [data-overlay]").evaluateAll((all) =>
			all.map((item) => {
				const { width, height } = item.getBoundingClientRect();
				return [Math.round(width), Math.round(height)];
			}),
		);
	const edited = await state();
	const canvas = await placeOf(page.locator("[data-canvas]"));
	// As shares of the canvas, the place also holds for the exported video, which has another size
	// in pixels.
	const onPhoto = {
		x: (sized.x - canvas.left) / canvas.width,
		y: (sized.y - canvas.top) / canvas.height,
	};
	const goThrough = async (name: "Undo" | "Redo") => {
		// isEnabled looks once and does not wait, so the pause gives the button time to change
		// before the next look.
		while (await button(name).isEnabled()) {
			await button(name).tap();
			await page.waitForTimeout(200);
		}
	};
	await goThrough("Undo");
	await until(() => clips.count()).toBe(1);
	expect(await overlay.count()).toBe(0);
	await goThrough("Redo");
	// The sizes were measured at this time, and the photo begins only here.
	await playheadTo(0.5);
	await until(state).toEqual(edited);

	await button("Export").tap();
	await page.getByText("320 × 180").waitFor();
	await button("Export").tap();
	await page.getByRole("heading", { name: "Your video is ready" }).waitFor();
	const exported = page.locator("video");
	const colorAt = (seconds: number, place: { x: number; y: number }) =>
		exported.evaluate(colorOfVideo, { seconds, ...place });
	const besidePhoto = { x: 0.9, y: 0.1 };
	// The photo starts at 0.5, so at 0.3 the film itself is still seen in its place.
	expect(await colorAt(0.3, onPhoto)).toBe("red");
	expect(await colorAt(0.8, onPhoto)).toBe("white");
	expect(await colorAt(0.8, besidePhoto)).toBe("red");
	expect(await colorAt(1.2, besidePhoto)).toBe("blue");
	// The photo, which lasts three seconds, goes on where the film has ended.
	expect(await colorAt(2, besidePhoto)).toBe("black");
	expect(await colorAt(3.3, onPhoto)).toBe("white");
	// The photo begins at 0.5 and lasts 3 seconds, so it sets the end of the film.
	expect(
		await exported.evaluate((video: HTMLVideoElement) => video.duration),
	).toBeCloseTo(3.5, 0);
});

test("a clip is placed on the canvas, moves between keyframes, and is fitted again", async () => {
	const fingers = await fingersOn(page);
	await editFilm();
	// A screen that still slides in has its things elsewhere.
	await button("Edit").tap({ trial: true });
	const canvas = await placeOf(page.locator("[data-canvas]"));
	const outline = page.locator("[data-kind=clip] > :first-child");
	const moveBy = (x: number, y: number) =>
		fingers.drag([
			[canvas.x, canvas.y],
			[canvas.x + x, canvas.y + y],
		]);
	const position = async () => {
		const { x, y } = await placeOf(outline);
		// Not "-0".
		return [x - canvas.x, y - canvas.y].map((way) => Math.round(way) + 0);
	};

	await fingers.tap(canvas.x, canvas.y);
	await until(position).toEqual([0, 0]);
	await button("Add Keyframe").tap();
	for (let picture = 0; picture < 50; picture++)
		await page.keyboard.press("ArrowRight");
	// At picture 50 the move makes a second keyframe. Going back 25 pictures leads halfway between
	// both, where half of 60 and 40 is expected.
	await moveBy(60, 40);
	await until(position).toEqual([60, 40]);
	for (let picture = 0; picture < 25; picture++)
		await page.keyboard.press("ArrowLeft");
	await until(position).toEqual([30, 20]);

	// The clip stays chosen.
	await button("Undo").tap();
	await until(position).toEqual([0, 0]);
	// The first Undo took back the move, this one takes back the keyframe at the start.
	await button("Undo").tap();

	await moveBy(60, 40);
	await until(position).toEqual([60, 40]);
	// Without a pause: a busy machine would make two single taps of them.
	await Promise.all([
		fingers.tap(canvas.x, canvas.y),
		fingers.tap(canvas.x, canvas.y),
	]);
	await until(position).toEqual([0, 0]);
});

/**
 * The tests above may use this, as their bodies run only after the whole module has been
 * evaluated.
 */
const until = expect.poll;

/**
 * Playwright sends the text of this function to the page, so it must not use anything from this
 * module.
 */
async function colorOfVideo(
	video: HTMLVideoElement | SVGElement,
	{ seconds, x, y }: { seconds: number; x: number; y: number },
): Promise<string> {
	if (!(video instanceof HTMLVideoElement)) return "no video";
	// Listens before the time is set, so that the event cannot be missed.
	const shown = new Promise((done) =>
		video.addEventListener("seeked", done, { once: true }),
	);
	video.currentTime = seconds;
	await shown;
	const canvas = new OffscreenCanvas(video.videoWidth, video.videoHeight);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.drawImage(video, 0, 0);
	const { data } = context.getImageData(
		x * canvas.width,
		y * canvas.height,
		1,
		1,
	);
	// Each of red, green and blue counts as lit above 100, which forgives what encoding does to
	// colors: 230, 20, 10 becomes "100", which is red. A mixture without a name is given as its
	// digits, such as "110".
	const lit = [...data.slice(0, 3)]
		.map((part) => (part > 100 ? 1 : 0))
		.join("");
	const names = {
		"000": "black",
		"100": "red",
		"010": "green",
		"001": "blue",
		"111": "white",
	};
	return names[lit as keyof typeof names] ?? lit;
}

async function whitePhoto(page: Page): Promise<PickedFiles> {
	const url = await page.evaluate(() => {
		const canvas = document.createElement("canvas");
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		context.fillStyle = "white";
		context.fillRect(0, 0, canvas.width, canvas.height);
		return canvas.toDataURL("image/png");
	});
	// A data URL has its base64 content after the first comma.
	const buffer = Buffer.from(url.slice(url.indexOf(",") + 1), "base64");
	return { name: "white.png", mimeType: "image/png", buffer };
}

/** The middle of something on the page, its corner and its size. */
async function placeOf(thing: Locator) {
	const box = await thing.boundingBox();
	if (!box) throw new Error("It is not on the page");
	const { x: left, y: top, width, height } = box;
	const middle = { x: left + width / 2, y: top + height / 2 };
	return { ...middle, left, top, width, height };
}
