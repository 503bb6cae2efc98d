/*
 * Moves a patterned wall, with the head as a piece of it, and checks that the head is found again
 * from a place that lags behind.
 */
import { expect, test } from "vitest";
import { Likeness } from "./likeness.ts";

const [width, height] = [300, 200];

/** A wall of many greys that has moved to the right. */
function wall(movedBy: number): OffscreenCanvas {
	const canvas = new OffscreenCanvas(width, height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	for (let x = -1; x < width / 10; x++)
		for (let y = 0; y < height / 10; y++) {
			// Without the 40 added to it, column -1 would give a negative remainder; so greys stay
			// between 40 and 250.
			const grey = (((x + 40) * 7919 + y * 104729) % 211) + 40;
			context.fillStyle = `rgb(${grey} ${grey} ${grey})`;
			context.fillRect(x * 10 + movedBy, y * 10, 10, 10);
		}
	return canvas;
}

const headAt = (x: number) => ({
	centre: { x, y: 100 },
	width: 50,
	height: 50,
	angle: 0,
	certainty: 1,
});

test("a head that leaves the picture is followed beyond its edge, not along it", () => {
	const head = new Likeness(wall(0), headAt(260));
	// Each guess is 8 pixels short and the check allows 5, so merely handing the guess back would
	// fail.
	const found = [10, 25, 35].map(
		(movedBy) => head.find(wall(movedBy), headAt(260 + movedBy - 8))?.face,
	);
	for (const [at, x] of [270, 285, 295].entries()) {
		expect(found[at]?.centre.x).toBeCloseTo(x, -1);
		expect(found[at]?.centre.y).toBeCloseTo(100, -1);
	}
	// The head would now span 325 to 375, wholly beyond the picture's 300.
	expect(head.find(wall(90), headAt(330))).toBeUndefined();
});
