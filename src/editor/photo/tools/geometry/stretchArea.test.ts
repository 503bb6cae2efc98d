/*
 * Pulls the grips of a stretch area on a photo half as high as wide. Each case lists only the
 * fields that should differ; all others must match the area that the pull began with.
 */
import { expect, test } from "vitest";
import {
	type Grip,
	type Point,
	pulled,
	type StretchArea,
	type StretchShape,
} from "./stretchArea.ts";

/** In the middle of a photo that is half as high as wide. */
const area = { x: 0.5, y: 0.5, across: 0.1, down: 0.1, angle: 0 };
/**
 * Points count both ways by the photo's width, so half of a height of 0.5 is 0.25.
 */
const middle: Point = { x: 0.5, y: 0.25 };

const pull = (
	shape: StretchShape,
	grip: Grip,
	x: number,
	y: number,
	from: StretchArea = area,
	start = middle,
) => {
	const end = { x: start.x + x, y: start.y + y };
	return pulled(from, shape, grip, [start, end], 0.5);
};

/**
 * After a quarter turn the right grip faces down, so pulling it by 0.1 in y makes across 0.2.
 */
const turned = { ...area, angle: Math.PI / 2 };

test.each<[string, StretchArea, Partial<StretchArea>]>([
	["both sides", pull("oval", "right", 0.1, 0.3), { across: 0.2 }],
	["from the left", pull("columns", "left", 0.05, 0), { across: 0.05 }],
	["both ends", pull("oval", "top", 0.3, -0.05), { down: 0.15 }],
	["as it is turned", pull("oval", "right", 0, 0.1, turned), { across: 0.2 }],
	["never to nothing", pull("rows", "bottom", 0, -0.4), { down: 0.04 }],
	["no higher than the photo", pull("rows", "top", 0, -0.4), { down: 0.25 }],
	[
		"a circle around its middle",
		pull("round", "right", 0.4, 0),
		{ across: 0.25, down: 0.25 },
	],
	[
		"moved within the photo",
		pull("oval", "middle", 0.7, -0.05),
		{
			x: 0.9,
			y: 0.4,
		},
	],
	[
		"turned with the finger",
		pull("oval", "turn", -0.1, 0.1, area, { x: 0.6, y: 0.25 }),
		{ angle: Math.PI / 2 },
	],
])("a finger changes the stretched area: %s", (_, result, changed) => {
	// The area that began turned keeps its angle and is compared with turned instead.
	const expected = { ...area, ...(result.angle === turned.angle && turned) };
	for (const [name, value] of Object.entries({ ...expected, ...changed }))
		expect(result[name as keyof StretchArea], name).toBeCloseTo(value);
});
