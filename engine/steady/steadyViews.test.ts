import { expect, test } from "vitest";
import { steadyViews } from "./steadyViews.ts";

/** Where a hand that trembles holds the camera, in heights of the picture. */
const handAt = (timeSec: number) =>
	0.02 * Math.sin(8 * timeSec) + 0.015 * Math.sin(18 * timeSec + 1);

function spread(values: readonly number[]): number {
	const mean = values.reduce((sum, value) => sum + value) / values.length;
	return Math.sqrt(
		values.reduce((sum, value) => sum + (value - mean) ** 2, 0) / values.length,
	);
}

test.each([
	["24", (picture: number) => picture / 24],
	["30", (picture: number) => picture / 30],
	["60", (picture: number) => picture / 60],
	["120", (picture: number) => picture / 120],
	[
		"now 60, now 30",
		(picture: number) => (picture + (picture % 3 > 1 ? 1 : 0)) / 45,
	],
])("trembling goes at %s pictures a second", (_, timeOf) => {
	const times: number[] = [];
	for (let i = 0; timeOf(i) < 10; i++) times.push(timeOf(i));
	const hand = times.map(handAt);
	const moves = hand.map((x, at) => ({
		...{ a: 1, b: 0, y: 0 },
		x: x - (hand[at - 1] ?? x),
	}));
	const { views } = steadyViews({ aspect: 1.5, times, moves, strength: 50 });
	const seen = hand.map(
		(x, at) => (x - (views[4 * at + 2] as number)) / (views[4 * at] as number),
	);
	const inside = times.flatMap((time, at) =>
		time > 1 && time < 9 ? [at] : [],
	);
	const left = spread(inside.map((at) => seen[at] as number));
	expect(left / spread(hand)).toBeLessThan(0.05);
});
