/*
 * Shows `FilmForeground` sixteen equal pictures with a fake model whose answers change from run to
 * run. The red rectangle is in every answer, the blue ball only in some, and the ball must then be
 * there in all sixteen masks or in none.
 */
import { expect, test } from "vitest";
import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Models } from "../models.ts";
import { FilmForeground } from "./filmForeground.ts";

const side = 320;

/** A model that sees a red dog, and a blue ball at some of its looks. */
function modelsSeeing(balls: readonly boolean[]): Models {
	let looks = 0;
	const session = {
		inputNames: ["in"],
		outputNames: ["out"],
		run: async ({ in: { data } }: { in: { data: Float32Array } }) => {
			// `balls` needs an entry for each run: past its end this is undefined, which `Number`
			// below would turn into NaN.
			const isBall = balls[looks++];
			const blue = data.subarray(2 * side * side);
			const seen = blue.map((value, at) => {
				const redder = (data[at] as number) - value;
				return Number(redder > 2 || (isBall && redder < -2));
			});
			return { out: { data: seen } };
		},
	};
	return { open: async () => [session] } as unknown as Models;
}

// Overlooked once, a steady share of 1 falls to 1 + 0.35 * (0 - 1) = 0.65, above 0.6, so the ball
// stays. Seen once, it rises from 0 to 0.35, below 0.4, so the ball is dropped.
test.each([
	["stays when a look overlooks it", [true, true, false, true], true],
	[
		"isn't there when only one look sees it",
		[false, false, true, false],
		false,
	],
])("a ball %s", async (_name, balls, isThere) => {
	const { canvas, context } = readableCanvas({ width: 640, height: 360 });
	for (let x = 0; x < 640; x += 20)
		for (let y = 0; y < 360; y += 20) {
			const shade = (x * 7 + y * 5) % 255;
			context.fillStyle = `rgb(${shade} ${shade} ${shade})`;
			context.fillRect(x, y, 20, 20);
		}
	context.fillStyle = "#f00";
	context.fillRect(80, 110, 200, 170);
	context.fillStyle = "#00f";
	context.arc(460, 180, 40, 0, 7);
	context.fill();
	const models = modelsSeeing(balls);
	const film = new FilmForeground();
	const seen: boolean[][] = [];
	for (let picture = 0; picture < 16; picture++) {
		const { shares } = await film.next(await createImageBitmap(canvas), models);
		// The mask is square: the ball's centre at (460, 180) lies at (460 / 2, 180 * 320 / 360) =
		// (230, 160).
		const isAt = (x: number, y: number) =>
			(shares[y * side + x] as number) > 0.5;
		seen.push([isAt(90, 170), isAt(230, 160)]);
	}
	expect(seen).toEqual(seen.map(() => [true, isThere]));
});
