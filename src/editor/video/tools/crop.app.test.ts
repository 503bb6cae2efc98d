/*
 * Crops in the running app and judges the result by the shapes of elements on the screen. One test
 * crops the film to 9:16 and then an overlay to a square; the other turns a clip first and drags
 * the frame. The shape measured at the start of each is what later ones are held against.
 */
import { expect, test } from "vitest";
import { editFilm, page, pick, tap, tapInBar } from "../../../../test/phone.ts";
import { fingersOn } from "../../../../test/touch.ts";

/** Width by height on the screen. */
async function shapeOf(part: string): Promise<number> {
	const box = await page.locator(part).boundingBox();
	// What has no box gives 0, so a poll simply tries again.
	return box ? box.width / box.height : 0;
}

test("clips are cropped to the film's new format, overlays on their own whole picture", async () => {
	// On a small picture, fingers have more than the overlay itself.
	await page.setViewportSize({ width: 390, height: 1000 });
	await editFilm();
	await tapInBar("Edit");
	const whole = await shapeOf("[data-canvas]");
	await tapInBar("Crop");
	await tap("Ratio");
	await tap("9:16");
	await tap("Apply");
	await expect.poll(() => shapeOf("[data-canvas]")).toBeCloseTo(9 / 16, 1);

	await pick("Overlay");
	await expect.poll(() => shapeOf("[data-overlay]")).toBeCloseTo(whole, 1);
	await tapInBar("Crop");
	// It is shown alone, and the film has another shape.
	await expect.poll(() => shapeOf("[data-canvas]")).toBeCloseTo(whole, 1);
	await tap("1:1");
	await tap("Apply");
	await expect.poll(() => shapeOf("[data-overlay]")).toBeCloseTo(1, 1);
	// The overlay's crop has left the film's format alone.
	expect(await shapeOf("[data-canvas]")).toBeCloseTo(9 / 16, 1);
});

test("a clip that was turned is cropped as it stands in the film", async () => {
	await editFilm();
	const whole = await shapeOf("[data-canvas]");
	await tapInBar("Ratio");
	await tap("16:9");
	await tap("Apply");
	await tapInBar("Edit");
	await tapInBar("Rotate");
	await tap("Rotate");
	await tap("Apply");
	await tapInBar("Crop");
	// A quarter turn swaps width and height, hence the inverse.
	await expect.poll(() => shapeOf("[data-canvas]")).toBeCloseTo(1 / whole, 1);
	const frame = page.getByRole("group", { name: "Crop" });
	const before = await frame.boundingBox();
	if (!before) throw new Error("There is no frame.");
	const { x, y, width, height } = before;
	const fingers = await fingersOn(page);
	const middle = x + width / 2;
	// The finger starts 2 pixels inside the upper edge and goes down by half the frame, so the
	// lower half stays.
	await fingers.drag([
		[middle, y + 2],
		[middle, y + 2 + height / 2],
	]);
	// The frame reaches as far as the picture.
	const picture = await page.locator("[data-canvas] canvas").boundingBox();
	expect(picture?.height).toBeCloseTo(height, 0);
	const after = await frame.boundingBox();
	expect(after?.width).toBeCloseTo(width, 0);
	expect(after?.y).toBeCloseTo(y + height / 2, -1);
	await tap("Apply");
	// Half the height at the same width doubles the shape, from 1 / whole to 2 / whole.
	await expect
		.poll(() => shapeOf("[data-kind=clip] > :first-child"))
		.toBeCloseTo(2 / whole, 1);
});
