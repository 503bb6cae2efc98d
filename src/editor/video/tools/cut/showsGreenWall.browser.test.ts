import { expect, test } from "vitest";
import { readableCanvas } from "../../../../../engine/media/readableCanvas.ts";
import { showsGreenWall } from "./showsGreenWall.ts";

const size = { width: 640, height: 360 };

/** A green ground with somebody before it. */
function before(lightAt: (x: number, y: number) => number) {
	const { canvas, context } = readableCanvas(size);
	for (let y = 0; y < size.height; y += 10)
		for (let x = 0; x < size.width; x += 10) {
			const light = lightAt(x, y);
			context.fillStyle = `rgb(${0.25 * light} ${light} ${0.4 * light})`;
			context.fillRect(x, y, 10, 10);
		}
	context.fillStyle = "#a65";
	context.fillRect(250, 60, 140, 300);
	return canvas.transferToImageBitmap();
}

test.each([
	["a wall that is lit from one side", true, (x: number) => 230 - x / 5],
	["leaves", false, (x: number, y: number) => 90 + ((x * 7 + y * 13) % 110)],
])("knows a green wall: %s", (_, isWall, lightAt) => {
	expect(showsGreenWall(before(lightAt))).toBe(isWall);
});
