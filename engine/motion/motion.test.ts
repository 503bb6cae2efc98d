/*
 * Checks where the camera's views lie and what is drawn from them. The photos are made by hand as
 * planes, light first and then two colours of half the width and height, so a shade found in the
 * film tells which place of the photo is seen there.
 */
import { expect, test } from "vitest";
import { cameraWays } from "../../protocol/jobs/photoJobs.ts";
import { viewOf } from "./cameraWay.ts";
import { depthsOf } from "./depths.ts";
import { MovingPlanes } from "./movingPlanes.ts";

test.each(cameraWays)("%s never leaves the photo", (way) => {
	for (let gone = 0; gone <= 1; gone += 0.05)
		for (const { left, top, size } of Object.values(viewOf(way, gone))) {
			// The film spans 0 to 1, so the photo must begin no later and end no earlier. Little
			// is spare: when a slide to the left ends, the nearest things begin at 0.5 - 0.455 *
			// 1.12 = -0.0096.
			expect(Math.max(left, top)).toBeLessThanOrEqual(0);
			expect(Math.min(left, top) + size).toBeGreaterThanOrEqual(1);
		}
});

test("what a photo is about goes further than the rest, and colours stay with their things", () => {
	const [width, height] = [320, 160];
	const photo = { width, height, data: new Uint8Array(width * height * 1.5) };
	// Light tells how far on the right a place is, and blue the same.
	for (let at = 0; at < width * height; at++) photo.data[at] = (at % width) / 2;
	// This plane is half as wide, so its column x / 2 holds x / 2, like the light at x.
	for (let at = 0; at < (width * height) / 4; at++)
		photo.data[width * height + at] = at % (width / 2);
	const subject = { width: 32, height: 16, shares: new Float32Array(512) };
	// In the photo's pixels that is x from 240 and y below 80: it takes in x = 280 in the row that
	// is read, but not x = 40.
	for (let at = 0; at < 512; at++)
		if (at % 32 > 23 && at < 256) subject.shares[at] = 1;
	const film = new MovingPlanes(photo, depthsOf(photo, subject), photo);
	const seenAt = (gone: number, x: number) => {
		const planes = new Uint8Array(photo.data.length);
		film.draw(viewOf("left_to_right", gone), planes);
		const light = planes[40 * width + x] as number;
		const blue = planes[width * height + 20 * (width / 2) + x / 2] as number;
		expect(Math.abs(light - blue)).toBeLessThanOrEqual(1);
		return light;
	};
	// From first to last view the nearest things shift by 2 * 0.045 of the width, 29 pixels or 14
	// steps of light, and the farthest by 0.52 of that.
	const wayOf = (x: number) => seenAt(1, x) - seenAt(0, x);
	const [behind, subjects] = [wayOf(40), wayOf(280)];
	expect(behind).toBeGreaterThan(4);
	expect(subjects).toBeGreaterThan(1.5 * behind);
});

test("a horizon stays straight behind whoever stands before it", () => {
	const [width, height] = [320, 160];
	const photo = { width, height, data: new Uint8Array(width * height * 1.5) };
	// The horizon is at row 60. The subject reaches from about row 40 to the bottom, so it crosses
	// it.
	photo.data.fill(200, 60 * width, width * height);
	const subject = { width: 32, height: 16, shares: new Float32Array(512) };
	for (let at = 0; at < 512; at++)
		if (at % 32 > 13 && at % 32 < 18 && at > 128) subject.shares[at] = 1;
	const film = new MovingPlanes(photo, depthsOf(photo, subject), photo);
	const planes = new Uint8Array(photo.data.length);
	for (const [way, gone] of [
		["up_down", 0],
		["up_down", 1],
		["zoom_in", 1],
	] as const) {
		film.draw(viewOf(way, gone), planes);
		const horizonAt = (x: number) => {
			for (let y = 0; y < height; y++)
				if ((planes[y * width + x] as number) > 100) return y;
			return height;
		};
		const heights = Array.from({ length: width }, (_, x) => horizonAt(x));
		// If depths bent the horizon, it would be higher or lower in the subject's columns; one
		// row of difference is allowed.
		expect(Math.max(...heights) - Math.min(...heights)).toBeLessThan(2);
	}
});
