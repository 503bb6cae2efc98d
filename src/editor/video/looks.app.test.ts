/*
 * Drives the built-in looks the way a finger would and judges them by what is on the screen:
 * filters by the colour of the picture's middle, transitions and adjustments by the sliders and
 * the items on the timeline. Each test starts with a freshly opened film whose middle is red.
 * Since the picture follows a change with some delay, colours and counts are mostly polled rather
 * than read once.
 */
import { beforeEach, expect, test } from "vitest";
import { editFilm, page, tap, tapInBar } from "../../../test/phone.ts";

beforeEach(async () => {
	await editFilm();
	await expect.poll(shownColor).toBe("red");
});

/** Of the picture's middle, as people would call it. */
async function shownColor(): Promise<string> {
	const area = await page.locator("[data-canvas]").boundingBox();
	if (!area) return "none";
	const x = area.x + area.width / 2;
	const y = area.y + area.height / 2;
	const clip = { x, y, width: 4, height: 4 };
	// Goes into the page as text, because arguments of `evaluate` must be serializable; the page
	// then decodes the PNG, so no image library is needed here.
	const picture = (await page.screenshot({ clip })).toString("base64");
	const [red = 0, green = 0, blue = 0] = await page.evaluate(async (png) => {
		const blob = await (await fetch(`data:image/png;base64,${png}`)).blob();
		const context = new OffscreenCanvas(1, 1).getContext("2d");
		// Drawn at its own size on a canvas of one pixel, so only the top left pixel remains and
		// nothing is averaged.
		context?.drawImage(await createImageBitmap(blob), 0, 0);
		return [...(context?.getImageData(0, 0, 1, 1).data ?? [])];
	}, picture);
	const most = Math.max(red, green, blue);
	// Channels that lie close together have no hue: 200, 190, 185 differ by 15 and are grey, 10,
	// 5, 5 are black, while 200, 30, 30 is red.
	if (most - Math.min(red, green, blue) < 24)
		return most < 12 ? "black" : "grey";
	return most === red ? "red" : most === green ? "green" : "blue";
}

const tile = (list: string, name: string) =>
	page.getByRole("toolbar", { name: list }).getByRole("button", { name });

test("a filter is seen at once, weaker under the finger, and gone when it is dropped or undone", async () => {
	await tap("Filters");
	await page.getByRole("button", { name: "Tune" }).waitFor();
	// Two quick taps on one place are taken for one.
	await page.waitForTimeout(700);
	await tap("Filters");
	await page.getByRole("tab").last().tap();
	await tile("Filters", "Silver").tap();
	await expect.poll(shownColor).toBe("grey");
	await page.getByRole("slider", { name: "Intensity" }).fill("0");
	await expect.poll(shownColor).toBe("red");
	await tile("Filters", "None").tap();
	await tile("Filters", "Silver").tap();
	await page.getByRole("slider", { name: "Intensity" }).fill("100");
	await expect.poll(shownColor).toBe("grey");
	await tap("Apply");
	await page.getByRole("button", { name: "Silver, 00:03" }).waitFor();
	// Read once, without polling: applying must not let the plain picture through.
	expect(await shownColor()).toBe("grey");
	await tap("Undo");
	await expect.poll(shownColor).toBe("red");
});

test("a clip passes into the next one, for as long as both have, from cut to cut", async () => {
	const step = async (frames: number) => {
		for (let frame = 0; frame < frames; frame++)
			await page.keyboard.press("ArrowRight");
	};
	const clips = page.getByRole("button", { name: /, 00:0\d$/ });
	await step(15);
	await tap("Edit");
	await tap("Split");
	await expect.poll(() => clips.count()).toBe(2);
	await step(30);
	await tap("Split");
	await expect.poll(() => clips.count()).toBe(3);
	// Beside a selected clip its edge has the place.
	await clips.last().tap();
	await tap("Transition");
	await tile("Transition", "Fade").first().tap();
	const duration = page.getByRole("slider", { name: "Duration" });
	const longest = async () => Number(await duration.getAttribute("max"));
	// The cut beside the clip of 30 frames allows 1.2 seconds, the one beside the clip of 15
	// frames half of that.
	await expect.poll(longest).toBeCloseTo(1.2);
	await duration.fill("0.5");
	// Goes on to another cut without applying; the 0.5 seconds set before must stay with the first
	// one.
	await tap("Transition");
	await expect.poll(longest).toBeCloseTo(0.6);
	await tile("Transition", "Fade").first().tap();
	await duration.fill("0.4");
	await tap("Apply");
	for (const seconds of ["0.40", "0.50"])
		await page
			.getByRole("button", { name: `Transition, ${seconds} s` })
			.waitFor();
});

test("each clip gets adjustments of its own while the playhead passes over them", async () => {
	const step = async (key: "ArrowLeft" | "ArrowRight", frames: number) => {
		// A slider that has the focus would take the arrow keys for itself instead of letting the
		// playhead move.
		await page.evaluate(() => (document.activeElement as HTMLElement).blur());
		for (let frame = 0; frame < frames; frame++) await page.keyboard.press(key);
	};
	await step("ArrowRight", 30);
	await page.keyboard.press("s");
	const clips = page.getByRole("button", { name: /^(Clip|Video).*, / });
	await expect.poll(() => clips.count()).toBe(2);
	// From the cut at frame 30 back to frame 15, inside the first clip. The 30 steps to the right
	// further down end at frame 45, inside the second.
	await step("ArrowLeft", 15);
	await tapInBar("Back");
	await tapInBar("Filters");
	await tapInBar("Tune");
	const slider = page.getByRole("slider", { name: "Brightness" });
	await slider.fill("40");
	await step("ArrowRight", 30);
	// The second clip starts from zero, not from the 40 of the first.
	await expect.poll(() => slider.inputValue()).toBe("0");
	await slider.fill("-40");
	await tap("Apply");
	const adjusted = page.getByRole("button", { name: /^Tune, / });
	await expect.poll(() => adjusted.count()).toBe(2);
});
