/*
 * Turns rectangles into masks on a grid of 40 by 40 pixels, asks who passes by, and then checks
 * what is left of the subject and its outlines without them.
 */
import { expect, test } from "vitest";
import type { Area } from "../../render/placement.ts";
import { isPassingBy } from "./isPassingBy.ts";
import { withoutPassersBy } from "./withoutPassersBy.ts";

const side = 40;
const size = { width: side, height: side };
const friend: Area = { left: 0.1, top: 0.2, width: 0.4, height: 0.8 };
const stranger: Area = { left: 0.6, top: 0.2, width: 0.3, height: 0.8 };

/**
 * Pixels count by their upper left corner, and the far sides are left out: 0.6 with a width of 0.2
 * gives columns 24 to 31.
 */
const filled = ({ left, top, width, height }: Area) =>
	Float32Array.from({ length: side ** 2 }, (_, at) => {
		const x = (at % side) / side;
		const y = Math.floor(at / side) / side;
		return Number(
			x >= left && x < left + width && y >= top && y < top + height,
		);
	});

test("whoever shows no face beside others passes by, with all that they carry", () => {
	const faces = [{ x: 0.3, y: 0.3 }];
	expect(isPassingBy(filled(friend), size, friend, faces)).toBe(false);
	expect(isPassingBy(filled(stranger), size, stranger, faces)).toBe(true);
	// From behind, all alone, they are what the picture is about.
	expect(isPassingBy(filled(stranger), size, stranger, [])).toBe(false);

	// Only their coat was outlined, and the outline of the friend runs over it.
	const coat = filled({ ...stranger, width: 0.2 });
	const both = filled({ left: 0.1, top: 0.2, width: 0.8, height: 0.8 });
	// It shares columns 24 to 27, just half of the coat, and only more than half would make that a
	// part of the friend. At 0.9 it loses to the coat's 1, while equal shares would stay.
	const runsOver = filled({ left: 0.1, top: 0.2, width: 0.6, height: 0.8 }).map(
		(share) => 0.9 * share,
	);
	const outline = { shares: runsOver, verdict: 1, isClear: true };
	const passersBy = [{ ...outline, area: stranger, shares: coat }];
	const left = withoutPassersBy(
		{ ...size, shares: both },
		[outline],
		passersBy,
		size,
	);
	const at = (x: number) => side * 30 + x * side;
	const legs = {
		...outline,
		area: friend,
		shares: filled({ ...friend, top: 0.6 }),
	};
	const whole = { shares: filled(friend), verdict: 1, isClear: true };
	const subject = { ...size, shares: both };
	// The legs lie wholly in the friend's outline, so nobody is taken out and the same object
	// comes back.
	expect(withoutPassersBy(subject, [whole], [legs], size).subject).toBe(
		subject,
	);
	expect(left.subject.shares[at(0.3)]).toBeCloseTo(1);
	// Column 34 is beyond the coat, but within the stranger's `area`.
	expect(left.subject.shares[at(0.85)]).toBeCloseTo(0);
	expect(left.things[0]?.shares[at(0.65)]).toBe(0);
});
