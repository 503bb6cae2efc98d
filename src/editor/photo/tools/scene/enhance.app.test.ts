import { execFileSync } from "node:child_process";
import { expect, test } from "vitest";
import {
	address,
	page,
	pick,
	tap,
	tapInBar,
	withBackend,
} from "../../../../../test/phone.ts";

withBackend();

const small = {
	name: "small.png",
	mimeType: "image/png",
	buffer: execFileSync("ffmpeg", [
		...["-v", "error", "-i", "engine/models/fixtures/astronaut.jpg"],
		...["-vf", "scale=120:120", "-frames:v", "1"],
		...["-f", "image2pipe", "-c:v", "png", "-"],
	]),
};

/** How many pixels of the photo are drawn, and how near it is. */
const seen = () =>
	page.locator("[data-canvas]").evaluate((photo) => ({
		pixels: photo.querySelector("canvas")?.width,
		zoom: Math.round(photo.getBoundingClientRect().width / photo.clientWidth),
	}));

test("who has a photo enlarged sees its new pixels up close, and the whole photo after that", async () => {
	await page.goto(address);
	await pick(/^edit photo/i, small);
	await tapInBar("AI Edit");
	await tapInBar("Increase Resolution");
	await tap("Increase Resolution");
	await page.getByText("120 × 120 → 480 × 480").waitFor({ timeout: 90_000 });
	await expect.poll(seen).toEqual({ pixels: 480, zoom: 2 });
	await tap("Apply");
	await expect.poll(seen).toEqual({ pixels: 480, zoom: 1 });
});
