import { readFile } from "node:fs/promises";
import type { FileChooser, Page } from "playwright";
import { afterAll, beforeAll, expect, test } from "vitest";
import { killableBrowser } from "../../../test/killableBrowser.ts";
import { projectTiles } from "../../../test/knownApp.mjs";
import { serveBuiltApp } from "../../../test/serveBuiltApp.ts";
import { fingersOn } from "../../../test/touch.ts";

let app: Awaited<ReturnType<typeof serveBuiltApp>>;
let browser: Awaited<ReturnType<typeof killableBrowser>>;
let page: Page;

beforeAll(async () => {
	app = await serveBuiltApp();
	browser = await killableBrowser();
});

afterAll(async () => {
	browser.kill();
	await browser.remove();
	await app.stop();
});

async function start(): Promise<void> {
	page = await browser.start();
	await page.goto(app.address);
}

const button = (name: string | RegExp) =>
	page.getByRole("button", { name, exact: true }).last();

/** The second of two quick taps would count as one of a double tap. */
async function tap(...names: string[]): Promise<void> {
	for (const name of names) {
		await button(name).tap();
		await page.waitForTimeout(400);
	}
}

const canvas = () => page.locator("[data-canvas] canvas");

/** The colours in the four corners of the photo as it is shown, top ones first. */
const corners = () =>
	canvas().evaluate((canvas: HTMLCanvasElement) => {
		const { width, height } = canvas;
		const copy = new OffscreenCanvas(width, height);
		const context = copy.getContext("2d") as OffscreenCanvasRenderingContext2D;
		context.drawImage(canvas, 0, 0);
		const at = (x: number, y: number) =>
			context.getImageData(x * width, y * height, 1, 1).data.join(" ");
		return [at(0.1, 0.1), at(0.9, 0.1), at(0.1, 0.9), at(0.9, 0.9)];
	});

/** How far a saved photo is from what is shown, on the average and where it is worst. */
async function differenceTo(file: string) {
	const saved = (await readFile(file)).toString("base64");
	return canvas().evaluate(async (canvas: HTMLCanvasElement, saved) => {
		const image = new Image();
		image.src = `data:image/jpeg;base64,${saved}`;
		await image.decode();
		const pixelsOf = (picture: CanvasImageSource) => {
			const copy = new OffscreenCanvas(canvas.width, canvas.height);
			const context = copy.getContext("2d", { willReadFrequently: true });
			if (!context) throw new Error("No canvas to draw on");
			context.imageSmoothingQuality = "high";
			context.drawImage(picture, 0, 0, canvas.width, canvas.height);
			return context.getImageData(0, 0, canvas.width, canvas.height).data;
		};
		const shown = pixelsOf(canvas);
		const apart = pixelsOf(image).map((value, at) =>
			Math.abs(value - (shown[at] as number)),
		);
		const { naturalWidth: width, naturalHeight: height } = image;
		return {
			size: `${width} × ${height}`,
			average: apart.reduce((sum, value) => sum + value, 0) / apart.length,
			worst: apart.reduce((most, value) => Math.max(most, value), 0),
		};
	}, saved);
}

/** Soft colours, so that each pixel tells where it belongs. */
async function softPhoto(): Promise<Parameters<FileChooser["setFiles"]>[0]> {
	const url = await page.evaluate(() => {
		const canvas = document.createElement("canvas");
		canvas.width = 2000;
		canvas.height = 1500;
		const context = canvas.getContext("2d") as CanvasRenderingContext2D;
		for (const [x, y, color] of [
			...[[0, 0, "#c33"] as const, [2000, 0, "#3a5"] as const],
			...[[0, 1500, "#35b"] as const, [2000, 1500, "#cb4"] as const],
		]) {
			const light = context.createRadialGradient(x, y, 0, x, y, 1500);
			light.addColorStop(0, color);
			light.addColorStop(1, `${color}0`);
			context.fillStyle = light;
			context.fillRect(0, 0, 2000, 1500);
		}
		return canvas.toDataURL("image/jpeg", 0.95);
	});
	const buffer = Buffer.from(url.slice(url.indexOf(",") + 1), "base64");
	return { name: "IMG 1.jpg", mimeType: "image/jpeg", buffer };
}

test("a photo is edited with the fingers, found again after a kill, and saved as it was shown", async () => {
	await start();
	const fingers = await fingersOn(page);
	const chooser = page.waitForEvent("filechooser");
	await button(/^edit photo/i).tap();
	await (await chooser).setFiles(await softPhoto());
	await canvas().waitFor();

	await tap("Edit", "Crop", "Rotate", "Apply", "Adjust", "Tune");
	// Groups unfold side by side.
	expect(await button("Crop").count()).toBe(1);
	const turned = await corners();
	const slider = await page
		.getByRole("slider", { name: "Brightness" })
		.boundingBox();
	if (!slider) throw new Error("There is no slider");
	const [x, y] = [slider.x + slider.width / 2, slider.y + slider.height / 2];
	await fingers.drag([
		[x, y],
		[x - slider.width / 4, y],
	]);
	await expect.poll(corners).not.toEqual(turned);
	await tap("Apply");
	const darker = await corners();
	await tap("Filters");
	const filters = page.getByRole("toolbar", { name: "Filters" });
	await filters.getByRole("button").nth(2).tap();
	await expect.poll(corners).not.toEqual(darker);
	await tap("Apply");

	await tap("Undo", "Undo");
	await expect.poll(corners).toEqual(turned);
	await tap("Redo");
	await expect.poll(corners).toEqual(darker);
	// The photo's full size is still being worked out.
	browser.kill();

	await start();
	await projectTiles(page).first().tap();
	await canvas().waitFor();
	const apart = async () =>
		(await corners())
			.join(" ")
			.split(" ")
			.map((value, at) =>
				Math.abs(+value - Number(darker.join(" ").split(" ")[at])),
			)
			.reduce((a, b) => Math.max(a, b));
	await expect.poll(apart).toBeLessThan(3);
	expect(await button("Undo").isEnabled()).toBe(true);
	expect(await button("Redo").isEnabled()).toBe(true);

	await button("Save").evaluate((save: HTMLButtonElement) => {
		save.click();
		setTimeout(() => save.click());
	});
	const ready = page.getByText("Your photo is ready");
	await ready.first().waitFor();
	await page.waitForTimeout(500);
	expect(await ready.count()).toBe(1);
	await page.evaluate(() =>
		Object.assign(window, { showSaveFilePicker: undefined }),
	);
	const download = page.waitForEvent("download");
	await tap("Save");
	const { size, average, worst } = await differenceTo(
		await (await download).path(),
	);
	expect(size).toBe("1500 × 2000");
	expect(average).toBeLessThan(1);
	expect(worst).toBeLessThan(8);
});
