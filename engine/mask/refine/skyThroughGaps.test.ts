/*
 * Runs `skyThroughGaps` on a drawn scene in which the model knows the top 20 rows as sky and
 * nothing below.
 */
import { expect, test } from "vitest";
import { skyThroughGaps } from "./skyThroughGaps.ts";

const [width, height] = [120, 100];

test("a sky is seen between twigs, but not in a window or a lake", () => {
	const model = new Float32Array(width * height).fill(1, 0, 20 * width);
	// Each gap has 2 * 10 = 20 places, under the limit of 0.004 * 12000 = 48. The lake touches the
	// sky but has 1520. The window is small, but lies farther from the sky than the two pixels a
	// step can cross.
	const looksLikeSky = (x: number, y: number) =>
		y < 20 ||
		// Between twigs that are a pixel wide, a window in a wall, and a lake.
		(x < 10 && y < 30 && x % 3 > 0) ||
		(x > 40 && x < 44 && y > 25 && y < 30) ||
		(x > 15 && x < 35);
	// 1 is below the limit of 2 for being like the sky, 9 far above it.
	const unlike = Float32Array.from(model, (_, at) =>
		looksLikeSky(at % width, Math.floor(at / width)) ? 1 : 9,
	);
	const sky = skyThroughGaps(model, model, unlike, { width, height });
	const at = (x: number, y: number) => sky[y * width + x];
	expect({
		gap: at(4, 28),
		twig: at(3, 28),
		window: at(42, 27),
		lake: at(20, 40),
		sky: at(50, 5),
	}).toEqual({ gap: 1, twig: 0, window: 0, lake: 0, sky: 1 });
});
