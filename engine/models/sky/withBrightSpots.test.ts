import { expect, test } from "vitest";
import { withBrightSpots } from "./withBrightSpots.ts";

const [width, height] = [40, 40];
type Area = [left: number, top: number, right: number, bottom: number];

/** Whether the sky, which ends in the middle, reaches down to a place in bright areas. */
function isSkyAt(x: number, y: number, ...areas: Area[]) {
	const isIn = (at: number) =>
		areas.some(([left, top, right, bottom]) => {
			const [column, row] = [at % width, Math.floor(at / width)];
			return column >= left && column < right && row >= top && row < bottom;
		});
	const light = Float32Array.from({ length: width * height }, (_, at) =>
		isIn(at) ? 1 : 0.6,
	);
	const shares = light.map((_, at) => (at < light.length / 2 ? 1 : 0));
	const colors = { width, height, red: light, green: light, blue: light };
	const sky = withBrightSpots(colors, { width, height, shares });
	return sky.shares[y * width + x] === 1;
}

test("a sun that touches the ground is sky, a white shirt and snow are none", () => {
	expect(isSkyAt(12, 21, [10, 16, 16, 23])).toBe(true);
	expect(isSkyAt(12, 21, [10, 18, 16, 30])).toBe(false);
	expect(isSkyAt(12, 21, [0, 0, 40, 23])).toBe(false);
	expect(isSkyAt(12, 25, [10, 10, 16, 18], [10, 24, 16, 28])).toBe(false);
});
