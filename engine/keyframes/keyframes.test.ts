/*
 * Checks the easing curves at their ends and at single points, and then how keyframes use them.
 */
import { expect, test } from "vitest";
import { ease, keyframeEasings } from "./easings.ts";
import { evaluateKeyframes, valueAt } from "./evaluateKeyframes.ts";

test("every easing leads from 0 to 1", () => {
	// Ten families with three easings each, and the linear one.
	expect(keyframeEasings).toHaveLength(31);
	for (const name of keyframeEasings) {
		expect(ease(name, 0), name).toBeCloseTo(0, 6);
		expect(ease(name, 1), name).toBeCloseTo(1, 6);
	}
});

// The last two names are not in the table, one for its capital letter and one because it is merely
// inherited, so both run evenly.
test.each([
	["linear", 0.3, 0.3],
	["easeInQuad", 0.5, 0.25],
	["easeOutQuad", 0.5, 0.75],
	["easeInOutCubic", 0.25, 0.0625],
	["easeOutSine", 0.5, Math.SQRT1_2],
	["easeInExpo", 0.5, 0.03125],
	["easeInCirc", 0.6, 0.2],
	["easeInBack", 0.5, -0.0876975],
	["easeOutElastic", 0.5, 1.015625],
	["easeInOutElastic", 0.25, 0.0119696],
	["easeOutBounce", 0.5, 0.765625],
	["easeInQuint", 0.5, 0.03125],
	["EaseInQuad", 0.5, 0.5],
	["toString", 0.5, 0.5],
])("%s reaches at %f: %f", (name, at, value) => {
	expect(ease(name, at)).toBeCloseTo(value, 5);
});

test("a keyframe's easing rules the way to the next one, and the ends hold", () => {
	// Out of order on purpose. At 1.5 the squared half gives 25; from 2 to 3 no easing is set, so
	// 2.25 gives 75.
	const points = [
		{ t: 2, v: 100 },
		{ t: 1, v: 0, e: "easeInQuad" },
		{ t: 3, v: 0, e: "easeOutQuad" },
	];
	const values = [0, 1, 1.5, 2, 2.25, 3, 9].map((t) => valueAt(points, t));
	expect(values).toEqual([0, 0, 25, 100, 75, 0, 0]);
});

test("a query answers with every property that has keyframes", () => {
	// An empty list yields no value, and 40 holds even before its keyframe.
	const keyframes = {
		posX: [{ t: 0, v: 0.5 }],
		posY: [],
		opacity: [{ t: 1, v: 40 }],
	};
	expect(evaluateKeyframes(keyframes, 0)).toEqual({ posX: 0.5, opacity: 40 });
	expect(evaluateKeyframes(undefined, 0)).toEqual({});
});
