import { expect, test } from "vitest";
import { withBalls } from "./withBalls.ts";

test("adds the ball that somebody plays with, and none that lies elsewhere", () => {
	const mask = { width: 100, height: 100, shares: new Float32Array(10_000) };
	const thing = (kind: number, left: number, top: number, size: number) => ({
		kind,
		likelihood: 0.6,
		area: { left, top, width: size / 2, height: size },
	});
	const things = [
		thing(0, 0.4, 0.3, 0.5),
		thing(32, 0.33, 0.2, 0.1),
		thing(32, 0.9, 0.2, 0.1),
	];
	const { shares } = withBalls(mask, things, { width: 1600, height: 800 });
	const at = (x: number, y: number) => shares[y * 100 + x];
	expect([at(35, 25), at(33, 20), at(92, 25), at(50, 50)]).toEqual([
		...[1, 0, 0, 0],
	]);
});
