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

/** The colour of the sky in the photo as it is shown, and its shape: width by height. */
const seen = () =>
	page.locator("[data-canvas] canvas").evaluate((canvas: HTMLCanvasElement) => {
		const copy = new OffscreenCanvas(canvas.width, canvas.height);
		const context = copy.getContext("2d") as OffscreenCanvasRenderingContext2D;
		context.drawImage(canvas, 0, 0);
		const { data } = context.getImageData(0, 0, copy.width, copy.height / 12);
		const sky = [0, 0, 0, 0];
		for (const [at, value] of data.entries())
			(sky[at % 4] as number) += (value * 4) / data.length;
		return {
			shape: copy.width / copy.height,
			sky: sky.map(Math.round),
		};
	});

/** What stands in the panel of an open tool. */
const saidBy = (tool: string, words: string) =>
	page.getByRole("region", { name: tool }).getByText(words);

const isGrey = ([red = 0, , blue = 0]: number[]) => blue - red < 40;

test("a photo gets another sky, goes on beyond its sides, and can go back", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, mountains);
	await tapInBar("AI Edit");
	const before = await seen();
	expect(isGrey(before.sky)).toBe(false);
	await tapInBar("Sky");
	await tap("Overcast");
	await expect.poll(async () => isGrey((await seen()).sky)).toBe(true);
	await tap("Apply");

	await tapInBar("Expand");
	await tap("16:9");
	await tapInBar("Expand");
	await expect.poll(async () => (await seen()).shape).toBeCloseTo(16 / 9, 2);
	await tap("Apply");
	const larger = await seen();
	// Nothing is left empty.
	expect([larger.sky[3], isGrey(larger.sky)]).toEqual([255, true]);

	await tapInBar("Undo");
	await expect.poll(async () => (await seen()).shape).toBeCloseTo(before.shape);
	await tapInBar("Undo");
	await expect.poll(async () => (await seen()).sky).toEqual(before.sky);
});

test("who wants another sky for a studio hears that there is none", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, studio);
	await tapInBar("AI Edit");
	await tapInBar("Sky");
	const before = await seen();
	await tap("Overcast");
	await saidBy("Sky", "No sky found").waitFor();
	await expect
		.poll(() =>
			page
				.getByRole("button", { name: "Overcast" })
				.getAttribute("aria-pressed"),
		)
		.not.toBe("true");
	expect(await seen()).toEqual(before);
});

test("who wants more beside an astronaut hears that she is cut off there", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, studio);
	await tapInBar("AI Edit");
	await tapInBar("Expand");
	await tap("16:9");
	await tapInBar("Expand");
	const refusal = saidBy("Expand", "is cut off on that side");
	await refusal.waitFor();
	await tap("1:1");
	await refusal.waitFor({ state: "hidden" });
});
