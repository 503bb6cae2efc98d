import { expect, test } from "vitest";
import { sizeAfter } from "../../../../../engine/photo/photoEdit.ts";
import {
	type CutOff,
	cutOffBy,
	frameAround,
	hiddenBy,
	holdsPhoto,
	marginsOf,
	needsSubject,
	noMargins,
	nothingCutOff,
	withFaces,
	withMargins,
} from "./beyondSides.ts";

test.each([
	[{ width: 1200, height: 800 }, 9 / 16],
	[{ width: 1200, height: 800 }, 2],
	[{ width: 801, height: 1203 }, 1],
	[{ width: 3000, height: 4000 }, 3 / 4],
])("%o gets the shape %d around it, and loses nothing", (photo, shape) => {
	const {
		room,
		frame,
		ratio = 0,
	} = frameAround(shape / (photo.width / photo.height));
	expect(holdsPhoto(frame, room)).toBe(true);
	// The frame keeps the shape while it is drawn larger.
	const seen = sizeAfter(
		photo,
		withMargins(photo, {
			top: room.y,
			right: room.x,
			bottom: room.y,
			left: room.x,
		}),
	);
	expect((ratio * seen.width) / seen.height).toBeCloseTo(shape, 2);
	const margins = marginsOf(frame, room, photo);
	const size = sizeAfter(photo, withMargins(photo, margins));
	expect(size.width / size.height).toBeCloseTo(shape, 2);
	expect(Math.min(size.width - photo.width, size.height - photo.height)).toBe(
		0,
	);
	const moved = { ...frame, left: frame.left + 0.2, right: frame.right + 0.2 };
	expect(holdsPhoto(moved, room)).toBe(false);
});

const cutOff = (...sides: (keyof CutOff)[]): CutOff => ({
	...nothingCutOff,
	...Object.fromEntries(sides.map((side) => [side, true])),
});

test.each([
	["above people who are cut off below", cutOff("bottom"), 3 / 4, ["top"]],
	["beside the shoulder that is whole", cutOff("left", "bottom"), 2, ["right"]],
	["on both sides of a whole crowd", cutOff(), 2, ["left", "right"]],
	["nowhere else", cutOff("left", "right"), 2, ["left", "right"]],
])("a photo goes on %s", (_, cutOff, shape, sides) => {
	const { room, frame } = frameAround(shape, cutOff);
	expect(holdsPhoto(frame, room)).toBe(true);
	const margins = marginsOf(frame, room, { width: 1200, height: 900 });
	const added = Object.entries(margins).filter(([, margin]) => margin > 0);
	expect(added.map(([side]) => side).sort()).toEqual(sides);
	expect(needsSubject(margins, cutOff)).toBe(
		sides.some((side) => cutOff[side as "top"]),
	);
});

test.each([
	["is cut off where it reaches a side", 100, 20, ["bottom"]],
	["is, too, where its mask nearly ends before", 100, 58, ["bottom"]],
	["is whole where it only comes near", 99, 20, []],
] as const)("a subject %s", (_, end, firstAtEnd, sides) => {
	const alpha = new Uint8Array(100 * 100);
	for (let y = 30; y < end; y++)
		alpha.fill(255, y * 100 + (y === 99 ? firstAtEnd : 20), y * 100 + 60);
	expect(cutOffBy({ width: 100, height: 100, alpha })).toEqual(
		cutOff(...sides),
	);
});

test("a subject that ends at a scanned photo's border is cut off there", () => {
	const alpha = new Uint8Array(100 * 100);
	for (let y = 30; y < 97; y++) alpha.fill(255, y * 100 + 20, y * 100 + 60);
	const subject = { width: 100, height: 100, alpha };
	expect(cutOffBy(subject)).toEqual(cutOff());
	const border = { ...noMargins, bottom: 0.03 };
	expect(cutOffBy(subject, border)).toEqual(cutOff("bottom"));
});

test("a photo stays in its place where its border is hidden", () => {
	const photo = { width: 1000, height: 800 };
	const margins = { top: 0.2, right: 0, bottom: 0.1, left: 0.3 };
	const border = { top: 0, right: 0.02, bottom: 0.01, left: 0 };
	const hidden = hiddenBy(margins, border);
	expect(hidden.right).toBe(border.right);
	expect(hidden.top).toBeGreaterThan(0);
	const placeOf = (hidden: typeof noMargins) => {
		const edit = withMargins(photo, margins, "beyond.jpg", hidden);
		const { cell, part } = edit.collage?.photos[1] ?? {};
		if (!cell || !part) throw new Error("The photo is missing.");
		const across = cell.width / part.width;
		const down = cell.height / part.height;
		return [
			...[across, cell.left - part.left * across],
			...[down, cell.top - part.top * down],
		];
	};
	for (const [at, place] of placeOf(hidden).entries())
		expect(place).toBeCloseTo(placeOf(noMargins)[at] as number, 9);
});

test("a face beside the subject counts as one", () => {
	const face = { box: { x: 0.8, y: 0.4, width: 0.25, height: 0.3 } };
	const alpha = new Uint8Array(100 * 100);
	alpha.fill(255, 20 * 100 + 20, 20 * 100 + 60);
	const subject = { width: 100, height: 100, alpha };
	for (const known of [subject, undefined]) {
		const both = withFaces(known, [face]);
		expect(both && cutOffBy(both)).toEqual(cutOff("right"));
		expect(both?.alpha[20 * 100 + 30] === 255).toBe(known === subject);
	}
	expect(withFaces(subject, [])).toBe(subject);
});

test("a photo that would get too large for phones keeps its shape", () => {
	const photo = { width: 4000, height: 3000 };
	const margins = { top: 0, right: 0.5, bottom: 0, left: 0.5 };
	const { width, height } = sizeAfter(photo, withMargins(photo, margins));
	expect(width * height).toBeLessThan(4096 ** 2 + 8192);
	expect(width / height).toBeCloseTo(8 / 3, 2);
});
