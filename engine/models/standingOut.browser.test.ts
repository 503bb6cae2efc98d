import { expect, test } from "vitest";
import { readableCanvas } from "../media/readableCanvas.ts";
import type { Models } from "./models.ts";
import { StandingOut } from "./standingOut.ts";

const side = 320;

/** A model that sees a dog on the left, and at each look perhaps a ball on the right. */
function modelsSeeing(balls: readonly boolean[]): Models {
	let look = 0;
	const session = {
		inputNames: ["in"],
		outputNames: ["out"],
		run: async () => {
			const isBall = balls[look++];
			const data = Float32Array.from({ length: side * side }, (_, at) => {
				const [x, y] = [at % side, Math.floor(at / side)];
				const isDog = x > 40 && x < 140 && y > 100 && y < 250;
				return Number(isDog || (isBall && Math.hypot(x - 230, y - 160) < 20));
			});
			return { out: { data } };
		},
	};
	return { open: async () => [session] } as unknown as Models;
}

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
			context.fillStyle = `rgb(${(x * 7) % 255} ${(y * 5) % 255} ${(x + y) % 255})`;
			context.fillRect(x, y, 20, 20);
		}
	const models = modelsSeeing(balls);
	const film = new StandingOut();
	const seen: boolean[][] = [];
	for (let picture = 0; picture < 16; picture++) {
		const { shares } = await film.next(await createImageBitmap(canvas), models);
		const isAt = (x: number, y: number) =>
			(shares[y * side + x] as number) > 0.5;
		seen.push([isAt(90, 170), isAt(230, 160)]);
	}
	expect(seen).toEqual(seen.map(() => [true, isThere]));
});
