import { join } from "node:path";
import { expect, test } from "vitest";
import {
	address,
	page,
	pick,
	tap,
	tapInBar,
} from "../../../../../test/phone.ts";

const root = join(import.meta.dirname, "../../../../..");
const mountains = `${root}/content/shipped/assets/home/header_outdoors.poster.jpg`;
const studio = `${root}/engine/models/fixtures/astronaut.jpg`;

/** The colour of the sky in the photo as it is shown. */
const sky = () =>
	page.locator("[data-canvas] canvas").evaluate((canvas: HTMLCanvasElement) => {
		const copy = new OffscreenCanvas(canvas.width, canvas.height);
		const context = copy.getContext("2d") as OffscreenCanvasRenderingContext2D;
		context.drawImage(canvas, 0, 0);
		const { data } = context.getImageData(0, 0, copy.width, copy.height / 12);
		const color = [0, 0, 0, 0];
		for (const [at, value] of data.entries())
			(color[at % 4] as number) += (value * 4) / data.length;
		return color.map(Math.round);
	});

/** What stands in the panel of an open tool. */
const saidBy = (tool: string, words: string) =>
	page.getByRole("region", { name: tool }).getByText(words);

const isGrey = ([red = 0, , blue = 0]: number[]) => blue - red < 40;

test("a photo gets another sky, and can go back; who wants one for a studio hears that there is none", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, mountains);
	await tapInBar("AI Edit");
	const before = await sky();
	expect(isGrey(before)).toBe(false);
	await tapInBar("Sky");
	await tap("Overcast");
	await expect.poll(async () => isGrey(await sky())).toBe(true);
	await tap("Apply");
	await tapInBar("Undo");
	await expect.poll(sky).toEqual(before);

	await tapInBar("Back: Home");
	await pick(/^edit photo/i, studio);
	// The next photo has the same tools at hand.
	await tapInBar("Sky");
	const studioSky = await sky();
	await tap("Overcast");
	await saidBy("Sky", "No sky found").waitFor();
	await expect
		.poll(() =>
			page
				.getByRole("button", { name: "Overcast" })
				.getAttribute("aria-pressed"),
		)
		.not.toBe("true");
	expect(await sky()).toEqual(studioSky);
});
