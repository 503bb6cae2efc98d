import { expect, test } from "vitest";
import { serveAi } from "../../../../test/aiServer.ts";
import { editFilm, page, tap, tapInBar } from "../../../../test/phone.ts";

serveAi();

/** The colours of the film's picture in its middle, from top to bottom. */
async function colorsDown(): Promise<string[]> {
	const box = await page.locator("[data-canvas]").boundingBox();
	const { x = 0, y = 0, width = 0, height = 0 } = box ?? {};
	const clip = { x: x + width / 2, y, width: 2, height };
	const picture = (await page.screenshot({ clip })).toString("base64");
	return page.evaluate(async (picture) => {
		const file = await (await fetch(`data:image/png;base64,${picture}`)).blob();
		const canvas = new OffscreenCanvas(1, 5);
		const context = canvas.getContext("2d");
		context?.drawImage(await createImageBitmap(file), 0, 0, 1, 5);
		const { data = [] } = context?.getImageData(0, 0, 1, 5) ?? {};
		return [0, 2, 4].map((row) =>
			Number(data[row * 4]) > Number(data[row * 4 + 2]) ? "red" : "cyan",
		);
	}, picture);
}

test("a clip plays in the middle of what is painted around it, also when the app was closed meanwhile", async () => {
	await editFilm();
	await tapInBar("Edit");
	await tapInBar("Expand");
	await tap("Story");
	const isOrdered = page.waitForRequest(/job_create/);
	await tap("Apply");
	await isOrdered;
	await page.reload();
	const undo = page.getByRole("button", { name: "Undo", exact: true });
	await expect.poll(() => undo.isEnabled()).toBe(true);
	// The service paints the film's red edge in negative colours.
	await expect.poll(colorsDown).toEqual(["cyan", "red", "cyan"]);
	await undo.tap();
	await expect.poll(colorsDown).toEqual(["red", "red", "red"]);

	// The same where the clip was turned: above and below are its sides by now.
	await tapInBar("Edit");
	await tapInBar("Rotate");
	await tap("Rotate");
	await tap("Apply");
	await tapInBar("Expand");
	await tap("9:20");
	await tap("Apply");
	await expect.poll(colorsDown).toEqual(["cyan", "red", "cyan"]);
});
