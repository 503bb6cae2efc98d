import { expect, test } from "vitest";
import { withoutDoubt } from "./withoutDoubt.ts";

test("lets a sky go on between cables, and not on a wall that may be one", () => {
	const [width, height] = [30, 20];
	const colors = { width, height, red: [], green: [], blue: [] } as never;
	const plane = (at: (x: number) => number) =>
		Float32Array.from({ length: width * height }, (_, i) => at(i % width));
	// Sky, two cables with sky between, sky, and a yellow wall.
	const isCable = (x: number) => x === 10 || x === 14;
	const isWall = (x: number) => x >= 22;
	const color = (sky: number, wall: number) => (x: number) =>
		isCable(x) ? 0.1 : isWall(x) ? wall : sky;
	Object.assign(colors, {
		red: plane(color(0.4, 0.9)),
		green: plane(color(0.6, 0.85)),
		blue: plane(color(0.9, 0.5)),
	});
	const isUnsure = (x: number) => (x >= 10 && x <= 14) || isWall(x);
	const shares = plane((x) => (isUnsure(x) ? 0.4 : 1));
	const sky = { width, height, shares };
	const likely = { width, height, shares: plane((x) => (isWall(x) ? 0.3 : 1)) };
	const found = withoutDoubt(colors, sky, likely).shares;
	const row = found.subarray(width, 2 * width);
	expect([12, 10, 25].map((x) => (row[x] as number) > 0.5)).toEqual([
		true,
		false,
		false,
	]);
});
