import type { Page } from "playwright";
import { expect, test } from "vitest";
import { address, editFilm, page, tap } from "../../test/phone.ts";

async function failGraphics(page: Page): Promise<void> {
	const browser = await page.context().browser()?.newBrowserCDPSession();
	// The answer would come from the process that ends.
	void browser?.send("Browser.crashGpuProcess").catch(() => {});
}

/** The colour in the middle of the engine's picture, as it is on the screen. */
async function colourOf(page: Page): Promise<string | undefined> {
	// The timeline has others below it.
	const canvas = page.locator("canvas").first();
	const picture = (await canvas.screenshot()).toString("base64");
	return page.evaluate(async (picture) => {
		const image = new Image();
		image.src = `data:image/png;base64,${picture}`;
		await image.decode();
		const context = new OffscreenCanvas(1, 1).getContext("2d");
		context?.drawImage(image, -image.width / 2, -image.height / 2);
		const pixel = context?.getImageData(0, 0, 1, 1).data.subarray(0, 3) ?? [];
		const brightest = pixel.findIndex((value) => value > 100);
		return ["red", "green", "blue"][brightest];
	}, picture);
}

test("a failure of the browser's graphics side takes neither the page nor an edit", async () => {
	await editFilm();
	await expect.poll(() => colourOf(page)).toBe("red");
	await tap("Edit");
	for (let step = 0; step < 35; step++) await page.keyboard.press("ArrowRight");
	await tap("Split");
	await expect.poll(() => colourOf(page)).toBe("green");

	await failGraphics(page);
	await expect.poll(() => colourOf(page)).toBe("green");
	for (let step = 0; step < 30; step++) await page.keyboard.press("ArrowRight");
	await expect.poll(() => colourOf(page)).toBe("blue");
	const clips = page.getByRole("button", { name: /, 00:0\d$/ });
	expect(await clips.count()).toBe(2);
});

test("a photo comes back with its last edit and what an open tool tries", async () => {
	await page.goto(address);
	const red = await page.evaluate(() => {
		const canvas = document.createElement("canvas");
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		context.fillStyle = "red";
		context.fillRect(0, 0, 300, 150);
		return canvas.toDataURL().split(",")[1] as string;
	});
	const chooser = page.waitForEvent("filechooser");
	await page
		.getByRole("button", { name: /^edit photo/i })
		.first()
		.tap();
	await (await chooser).setFiles({
		name: "red.png",
		mimeType: "image/png",
		buffer: Buffer.from(red, "base64"),
	});
	const turnHue = async (value: string) => {
		await tap("Tune");
		await tap("Hue");
		await page.getByRole("slider", { name: "Hue" }).fill(value);
	};
	await expect.poll(() => colourOf(page)).toBe("red");
	await tap("Adjust");
	await turnHue("33");
	await expect.poll(() => colourOf(page)).toBe("green");
	await tap("Apply");
	await turnHue("33");
	await expect.poll(() => colourOf(page)).toBe("blue");

	await failGraphics(page);
	await page.waitForTimeout(500);
	await expect.poll(() => colourOf(page)).toBe("blue");
	await tap("Cancel");
	await expect.poll(() => colourOf(page)).toBe("green");
});
