/*
 * Paints pictures from functions of a pixel's place, so that what belongs in a hole is known, and
 * checks what fillHole puts there. A Color gives the picture and a Shape the hole. fillHole writes
 * into the picture it gets, so results are read from the same data. The limits are on means and
 * shares, not on single pixels.
 */
import { expect, test } from "vitest";
import type { Raster } from "../raster.ts";
import { fillHole } from "./fillHole.ts";

type Color = (x: number, y: number) => [number, number, number];

function paint(width: number, height: number, color: Color): Raster {
	const data = new Uint8ClampedArray(width * height * 4);
	for (let at = 0; at < width * height; at++)
		data.set([...color(at % width, Math.floor(at / width)), 255], at * 4);
	return { width, height, data };
}

type Shape = (x: number, y: number) => boolean;

const round =
	([middleX, middleY, radius]: [number, number, number]): Shape =>
	(x, y) =>
		Math.hypot(x - middleX, y - middleY) <= radius;

/** Makes a hole, fills it, and tells how far that is from what was there. */
function errorAfterHole(picture: Raster, isMissing: Shape) {
	const { width, height, data } = picture;
	// The filling is written into the same data, so the comparison needs a copy from before the
	// hole is made.
	const before = Uint8ClampedArray.from(data);
	const hole = new Uint8Array(width * height);
	for (let at = 0; at < hole.length; at++) {
		if (!isMissing(at % width, Math.floor(at / width))) continue;
		hole[at] = 1;
		data.set([255, 0, 255, 255], at * 4);
	}
	fillHole(picture, hole);
	let sum = 0;
	let count = 0;
	for (const [at, value] of data.entries()) {
		const error = Math.abs(value - (before[at] as number));
		// Entries count bytes, four to a pixel: byte 6 belongs to pixel 1. Opacity is part of the
		// mean too.
		if (hole[at >> 2]) {
			sum += error;
			count++;
		} else if (error) throw new Error("Changed what was no hole");
	}
	return sum / count;
}

const bricks: Color = (x, y) => {
	const row = Math.floor(y / 12);
	// Odd rows are shifted by half a brick: upright joints begin at x = 0, 28, 56 in row 0, but at
	// 14, 42, 70 in row 1.
	const isJoint = y % 12 < 2 || (x + (row % 2) * 14) % 28 < 2;
	return isJoint ? [210, 205, 200] : [150, 70 + (row % 2) * 10, 50];
};
const sky: Color = (x, y) => [60 + y / 3, 110 + y / 4 + x / 20, 230 - x / 16];
const horizon: Color = (x, y) =>
	y < 90 + x / 20 ? [120, 170, 230] : [40, 90, 60];

// The last number limits the mean error per byte. A radius of 80 leaves about 20,100 pixels
// missing, more than are searched at once, so that picture is halved first.
test.each<[string, Color, [number, number, number], number]>([
	["a pattern goes on", bricks, [120, 100, 24], 4],
	["a line goes on", horizon, [120, 96, 30], 4],
	["smooth ground stays smooth", sky, [120, 100, 40], 2],
	["a hole in the corner", sky, [2, 3, 40], 6],
	["a hole that needs several sizes", sky, [140, 110, 80], 4],
])("%s", (_name, color, hole, most) => {
	expect(errorAfterHole(paint(280, 220, color), round(hole))).toBeLessThan(
		most,
	);
});

const disc: Shape = (x, y) => Math.hypot(x - 60, y - 110) < 80;
const hill: Shape = (x, y) => Math.hypot(x - 140, y - 200) < 110;
const ropes: Shape = (x, y) => Math.abs((x - 0.45 * y) % 24) < 4;
const fence: Shape = (x, y) => y < 60 && x % 40 < 12;
const sheet: Shape = (x, y) => x + y / 4 < 165 && y - x / 5 < 90;

test.each<[string, Shape, [number, number, number]]>([
	["a round shape stays round", disc, [136, 104, 30]],
	["a hill keeps its top", hill, [150, 95, 34]],
	["slanted ropes stay straight", ropes, [130, 100, 34]],
	["a fence doesn't grow into the grass", fence, [140, 90, 36]],
	["a sheet gets its corner back", sheet, [135, 115, 28]],
])("%s", (_name, isInside, hole) => {
	// Light falls on it from one side, so that no two places are quite the same.
	const picture = paint(280, 220, (x, y) => {
		const light = (x + y) / 6 + ((x * x * 7 + y * y * 13 + x * y * 3) % 17);
		return isInside(x, y)
			? [160 + light, 60 + light, 20 + light]
			: [20 + light, 80 + light, 120 + light];
	});
	const { data, width } = picture;
	errorAfterHole(picture, round(hole));
	let wrong = 0;
	for (let at = 0; at < data.length / 4; at++) {
		const x = at % width;
		const y = Math.floor(at / width);
		if (!round(hole)(x, y)) continue;
		// Light is added to all three colours alike, so red stays above blue inside the shape and
		// below it outside.
		const isFilled = (data[at * 4] as number) > (data[at * 4 + 2] as number);
		if (isFilled !== isInside(x, y)) wrong++;
	}
	// The share is of the hole's area: with a radius of 30, about 2,827 pixels, some 113 may be
	// wrong.
	expect(wrong / (Math.PI * hole[2] ** 2)).toBeLessThan(0.04);
});

test("no tuft of grass is copied again and again", () => {
	let seed = 7;
	const lights = Array.from({ length: 70 * 55 }, () => {
		seed = (seed * 48271) % 2147483647;
		return seed % 90;
	});
	const picture = paint(280, 220, (x, y) => {
		const light = lights[Math.floor(y / 4) * 70 + Math.floor(x / 4)] as number;
		return [50 + light, 90 + light, 30 + light / 2];
	});
	const isMissing = round([140, 110, 50]);
	const hole = Uint8Array.from({ length: 280 * 220 }, (_, at) =>
		Number(isMissing(at % 280, Math.floor(at / 280))),
	);
	const found = fillHole(picture, hole);
	if (!found) throw new Error("Nothing was filled");
	const { targets, likes } = found.matches;
	const { width } = found.level;
	const copies = new Map<number, number>();
	for (const at of targets) {
		const like = likes[at] as number;
		// Numbers the squares of 8 by 8 pixels that likes lie in: x = 20, y = 9 gives 1002.
		const square =
			1000 * Math.floor(like / width / 8) + Math.floor((like % width) / 8);
		copies.set(square, (copies.get(square) ?? 0) + 1);
	}
	// A square has 64 middles, so 64 uses may still be one of each; of 100 uses, at least 36 are
	// repeats.
	const again = [...copies.values()].map((count) => Math.max(0, count - 64));
	const share = again.reduce((sum, count) => sum + count, 0) / targets.length;
	expect(share).toBeLessThan(0.08);
});

test("makes do with the little that is known around the hole, or with nothing", () => {
	const grey = () => paint(20, 20, () => [90, 90, 90]);
	// Neither hole leaves a patch that is known as a whole, so colours are only spread. With a
	// radius of 40 the whole picture is missing, and there is nothing to spread from.
	expect(errorAfterHole(grey(), round([10, 10, 9]))).toBe(0);
	expect(errorAfterHole(grey(), round([10, 10, 40]))).toBeGreaterThan(0);
});

test("what shows between letters goes on in them", () => {
	// Strokes about 20 wide with gaps of 12, joined by a bar at the top. A slanted edge between
	// two colours runs behind them.
	const letters: Shape = (x, y) =>
		x > 30 && x < 450 && y > 90 && y < 190 && ((x - 30) % 32 < 20 || y < 110);
	const picture = paint(480, 300, (x, y) => {
		const more = ((x * x * 7 + y * y * 13 + x * y * 3) % 23) - 11;
		const [red, green, blue] =
			y < 80
				? [200, 220, 240]
				: y < 130 + x / 12
					? [90, 100, 150]
					: y < 200
						? [190, 110, 40]
						: [50, 140, 40];
		return [red + more, green + more, blue + more];
	});
	expect(errorAfterHole(picture, letters)).toBeLessThan(16);
});
