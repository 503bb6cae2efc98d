import { expect, test } from "vitest";
import { boxOf, circle, type Pull, sourceOf } from "./pull.ts";

const at = [100, 50] as const;
const reach = circle(20);

test.each<[string, Pull, from: readonly [number, number]]>([
	["moves", { at, reach, move: [4, -2] }, [96, 52]],
	["stays when stretched", { at, reach, stretch: [0.2, 0, 0, 0.2] }, [100, 50]],
	["stays when turned", { at, reach, turn: 1 }, [100, 50]],
])("the middle of a pull %s", (_, pull, from) => {
	const [x, y] = sourceOf(at, [pull]);
	expect(x).toBeCloseTo(from[0]);
	expect(y).toBeCloseTo(from[1]);
	expect(sourceOf([121, 50], [pull])).toEqual([121, 50]);
});

test("beside its middle, a stretched place is nearer and a turned one stands earlier", () => {
	const [x] = sourceOf([105, 50], [{ at, reach, stretch: [0.2, 0, 0, 0.2] }]);
	expect(x).toBeGreaterThan(104);
	expect(x).toBeLessThan(104.2);
	// Clockwise on a screen: what is right of the middle came from above.
	const [, y] = sourceOf([105, 50], [{ at, reach, turn: 0.5 }]);
	expect(y).toBeLessThan(48);
});

test("many strong pulls never fold the picture", () => {
	const pulls = Array.from({ length: 40 }, (_, step): Pull => {
		return { at: [step * 2, 0], reach: circle(20), move: [6, 0] };
	});
	let before = Number.NEGATIVE_INFINITY;
	for (let x = -40; x < 140; x += 0.5) {
		const [from] = sourceOf([x, 0], pulls);
		expect(from).toBeGreaterThan(before);
		before = from;
	}
});

test("a leaning ellipse lies within its box, which is no larger than needed", () => {
	// Half axes of 30 and 10, turned by 45 degrees.
	const [long, short] = [30 ** -2, 10 ** -2];
	const lean: Pull = {
		at,
		reach: [(long + short) / 2, (long - short) / 2, (long + short) / 2],
	};
	const half = Math.sqrt((30 ** 2 + 10 ** 2) / 2);
	const box = boxOf([lean]);
	expect(box.left).toBeCloseTo(100 - half);
	expect(box.bottom).toBeCloseTo(50 + half);
});
