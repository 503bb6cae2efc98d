/*
 * Checks that a thing filling an area is judged as a whole, and that an answer covering only its
 * surroundings is refused. The two answers are exact opposites, with the wrong one first, so
 * taking the first answer would fail.
 */
import { expect, test } from "vitest";
import { thingInArea } from "./thingInArea.ts";

const side = 40;
const area = { left: 0.25, top: 0.25, width: 0.5, height: 0.5 };
const isInside = (x: number, y: number) =>
	Math.abs(x - 20) < 10 && Math.abs(y - 20) < 10;

const sharesOf = (shareAt: (x: number, y: number) => number) =>
	Float32Array.from({ length: side ** 2 }, (_, at) =>
		shareAt(at % side, Math.floor(at / side)),
	);

test.each([
	["somebody whom the picture is about", 0.95, 0.8],
	["somebody beside them, who was half taken for them", 0.5, -1],
])("decides on %s as a whole", (_name, likely, verdict) => {
	const shares = sharesOf((x, y) => Number(isInside(x, y)));
	const around = shares.map((share) => 1 - share);
	const answers = [around, shares].map((shares) => ({
		mask: { width: side, height: side, shares },
		score: 1,
	}));
	// At 0.95 the verdict is (2 * 0.95 - 1) squared, about 0.81; 0.5 isn't above the 0.6 needed to
	// belong, which gives -1.
	const subject = shares.map((share) => likely * share);
	const thing = thingInArea(area, answers, subject);
	expect(thing?.shares).toEqual(shares);
	expect(thing?.verdict).toBeCloseTo(verdict, 1);
	// What only lies around isn't it.
	expect(thingInArea(area, answers.slice(0, 1), subject)).toBeUndefined();
});
