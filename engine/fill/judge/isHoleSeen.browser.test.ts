/*
 * Lays a square cut from a drawn photo back over it and expects only stones amid water to count as
 * brought from afar.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import { isFromAfar } from "./isHoleSeen.ts";

/** Dark water, and on its right a wall of bright stones. */
function canal() {
	const { canvas, context } = readableCanvas({ width: 600, height: 400 });
	context.fillStyle = "rgb(20 50 50)";
	context.fillRect(0, 0, 600, 400);
	for (let y = 0; y < 400; y += 20)
		for (let x = 400; x < 600; x += 20) {
			context.fillStyle =
				(x + y) % 40 ? "rgb(150 150 140)" : "rgb(110 110 100)";
			context.fillRect(x, y, 20, 20);
		}
	return canvas;
}

test.each([
	["stones in the water", 450, 100, true],
	["water in the water", 250, 100, false],
	["stones in the wall", 450, 450, false],
])("tells what was copied from afar: %s", (_, from, left, is) => {
	const photo = canal();
	const { canvas: picture, context } = readableCanvas({
		width: 100,
		height: 100,
	});
	// The shift leaves the photo's square from x = `from`, y = 160 on the small canvas: 450 to 550
	// is all stones, 250 to 350 all water.
	context.drawImage(photo, -from, -160);
	expect(isFromAfar(photo, { picture, left, top: 160 })).toBe(is);
});
