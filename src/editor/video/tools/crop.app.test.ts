import { fileURLToPath } from "node:url";
import { expect, test } from "vitest";
import { address, page, tap } from "../../../../test/phone.ts";

const film = fileURLToPath(
	new URL("../fixtures/threeColours.mp4", import.meta.url),
);

async function choose(button: string | RegExp): Promise<void> {
	const chooser = page.waitForEvent("filechooser");
	await tap(button);
	await (await chooser).setFiles(film);
}

/** The bar hears two quick taps as one: its buttons may change in between. */
async function tapInBar(name: string) {
	await page.waitForTimeout(600);
	await tap(name);
}

/** Width by height on the screen. */
async function shapeOf(part: string): Promise<number> {
	const box = await page.locator(part).boundingBox();
	return box ? box.width / box.height : 0;
}

test("clips are cropped to the film's new format, overlays on their own whole picture", async () => {
	await page.goto(address);
	await choose(/start editing/i);
	await page.getByRole("region", { name: "Timeline" }).waitFor();
	await tapInBar("Edit");
	const whole = await shapeOf("[data-canvas]");
	await tapInBar("Crop");
	await tap("Ratio");
	await tap("9:16");
	await tap("Apply");
	await expect.poll(() => shapeOf("[data-canvas]")).toBeCloseTo(9 / 16, 1);

	await choose("Overlay");
	await expect.poll(() => shapeOf("[data-overlay]")).toBeCloseTo(whole, 1);
	await tapInBar("Crop");
	// It is shown alone, and the film has another shape.
	await expect.poll(() => shapeOf("[data-canvas]")).toBeCloseTo(whole, 1);
	await tap("1:1");
	await tap("Apply");
	await expect.poll(() => shapeOf("[data-overlay]")).toBeCloseTo(1, 1);
	expect(await shapeOf("[data-canvas]")).toBeCloseTo(9 / 16, 1);
});
