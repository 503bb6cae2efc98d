import { expect, test } from "vitest";
import { insideBars } from "./insideBars.ts";

/** A wall with a black cat, between bars with so many pixels at the left, top, right and bottom. */
function barred([left, top, right, bottom]: readonly number[] = []) {
	const canvas = new OffscreenCanvas(200, 100);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.fillRect(0, 0, 200, 100);
	context.fillStyle = "#a98";
	const [x = 0, y = 0] = [left, top];
	context.fillRect(x, y, 200 - x - (right ?? 0), 100 - y - (bottom ?? 0));
	context.fillStyle = "#000";
	// The cat touches the left bar, but the wall above and below it keeps its columns from
	// counting as bar.
	context.fillRect(x, 40, 60, 30);
	return createImageBitmap(canvas);
}

test.each([
	["at both sides", [40, 0, 30, 0], [130, 100]],
	["above and below", [0, 20, 0, 25], [200, 55]],
	["nowhere", [0, 0, 0, 0], [200, 100]],
])(
	"with black bars %s, models see what lies between",
	async (_, bars, seen) => {
		let size: number[] = [];
		const found = await insideBars(await barred(bars), async (picture) => {
			const { width, height } = picture;
			size = [width, height];
			const alpha = new Uint8Array(width * height);
			alpha[0] = 255;
			return { width, height, alpha };
		});
		expect(size).toEqual(seen);
		expect([found?.width, found?.height]).toEqual([200, 100]);
		const [left = 0, top = 0] = bars;
		// With 20 rows of bar above, the mark moves from 0 to 20 * 200 = 4000.
		expect(found?.alpha.indexOf(255)).toBe(top * 200 + left);
	},
);
