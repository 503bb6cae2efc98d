import { expect, test } from "vitest";
import {
	type CropArea,
	dragArea,
	largestArea,
	mirroredArea,
	turnedArea,
	wholePicture,
} from "./cropArea.ts";

const numbers = ({ left, top, right, bottom }: CropArea) =>
	[left, top, right, bottom].map((value) => Math.round(value * 1000) / 1000);

const half: CropArea = { left: 0.25, top: 0.25, right: 0.75, bottom: 0.75 };

test.each([
	[
		"a corner goes along",
		half,
		{ x: 1, y: 1 },
		[0.1, 0.2],
		undefined,
		[0.25, 0.25, 0.85, 0.95],
	],
	[
		"a side stops at the picture's edge",
		half,
		{ x: -1, y: 0 },
		[-0.9, 0.3],
		undefined,
		[0, 0.25, 0.75, 0.75],
	],
	[
		"no side crosses the other one",
		half,
		{ x: 0, y: -1 },
		[0, 0.9],
		undefined,
		[0.25, 0.7, 0.75, 0.75],
	],
	[
		"the whole area stays inside",
		half,
		{ x: 0, y: 0 },
		[0.5, -0.1],
		undefined,
		[0.5, 0.15, 1, 0.65],
	],
	[
		"a corner keeps the shape",
		half,
		{ x: 1, y: 1 },
		[0.2, 0],
		1,
		[0.25, 0.25, 0.95, 0.95],
	],
	[
		"a shape grows no further than its narrow side",
		half,
		{ x: 1, y: 1 },
		[0.25, 0],
		0.5,
		[0.25, 0.25, 0.625, 1],
	],
	[
		"a side keeps the shape around its middle",
		half,
		{ x: 1, y: 0 },
		[0.1, 0],
		1,
		[0.25, 0.2, 0.85, 0.8],
	],
] as const)("%s", (_, from, handle, [x, y], ratio, expected) => {
	expect(numbers(dragArea(from, handle, { x, y }, ratio))).toEqual(expected);
});

test("the largest area of a shape lies in the middle", () => {
	expect(numbers(largestArea(0.5))).toEqual([0.25, 0, 0.75, 1]);
	expect(numbers(largestArea(2))).toEqual([0, 0.25, 1, 0.75]);
	expect(largestArea(1)).toEqual(wholePicture);
});

test("what is kept turns and changes sides with the picture", () => {
	const corner = { left: 0, top: 0.1, right: 0.3, bottom: 0.5 };
	// The upper left comes to the upper right.
	expect(numbers(turnedArea(corner))).toEqual([0.5, 0, 0.9, 0.3]);
	expect(numbers(mirroredArea(corner))).toEqual([0.7, 0.1, 1, 0.5]);
});
