import { expect, test } from "vitest";
import { colorsOf } from "../../mask/colors.ts";
import { withSkyBetweenLeaves } from "./withSkyBetweenLeaves.ts";

const [width, height] = [96, 64];

test("a sky goes on between leaves, but not in a sea or a jacket of its colour", () => {
	const isGap = (x: number, y: number) => x > 20 && x < 26 && y > 24 && y < 30;
	const isJacket = (x: number, y: number) =>
		x > 70 && x < 76 && y > 24 && y < 30;
	const data = new Uint8ClampedArray(width * height * 4).fill(255);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const grain = (x * 7 + y * 13) % 9;
			const isSky = y < 20 || isGap(x, y) || isJacket(x, y);
			const color = isSky
				? [90, 140, 220]
				: y < 40
					? [60, 80, 30]
					: [50, 110, 170];
			data.set(
				color.map((part) => part + grain),
				(y * width + x) * 4,
			);
		}
	const shares = Float32Array.from(
		{ length: width * height },
		(_, at) => +(at < 20 * width),
	);
	// Who knows a sky sees that leaves may have one behind them, and people have none.
	const likely = { width: 12, height: 8 };
	const cells = Float32Array.from({ length: 96 }, (_, at) =>
		at < 24 ? 0.99 : at % 12 < 6 ? 0.05 : 0.001,
	);
	const sky = withSkyBetweenLeaves(
		colorsOf({ width, height, data }),
		{ width, height, shares },
		{ ...likely, shares: cells },
	);
	const at = (x: number, y: number) =>
		+((sky.shares[y * width + x] as number) > 0.5);
	expect({
		sky: at(40, 10),
		gap: at(23, 27),
		leaves: at(23, 22),
		jacket: at(73, 27),
		sea: at(23, 50),
	}).toEqual({ sky: 1, gap: 1, leaves: 0, jacket: 0, sea: 0 });
});
