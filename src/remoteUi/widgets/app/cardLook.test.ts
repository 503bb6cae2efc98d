/*
 * Checks the arithmetic of a card row that closes on itself: where each card stands, how it looks
 * there, and which card a released row settles on.
 */
import { expect, test } from "vitest";
import { type CardRow, cardLook, placeOf, restOf } from "./cardLook.ts";

const row: CardRow = {
	sideScale: 0.84,
	farScale: 0.7,
	turnDegrees: 4,
	sideOpacity: 0.55,
	farOpacity: 0.2,
	step: 100,
};

test("cards lie around the middle one by the shortest way", () => {
	const places = (position: number, count: number) =>
		Array.from({ length: count }, (_, card) => placeOf(card, position, count));
	expect(places(0, 5)).toEqual([0, 1, 2, -2, -1]);
	// Half of the row counts as positive: card 1 is 2 of 4 places away, and as 2 > 2 fails, it
	// stays at 2.
	expect(places(-1, 4)).toEqual([1, 2, -1, 0]);
	expect(places(7.5, 2)).toEqual([0.5, -0.5]);
	expect(places(0, 1)).toEqual([0]);
});

test.each([
	[0, 9, { x: 0, turn: 0, scale: 1, opacity: 1 }],
	[-1, 9, { x: -100, turn: -4, scale: 0.84, opacity: 0.55 }],
	[2, 9, { x: 200, turn: 8, scale: 0.7, opacity: 0.2 }],
	// The last ones fade where the row closes behind the others.
	[4.5, 9, { x: 450, turn: 8, scale: 0.7, opacity: 0 }],
	[2, 4, { x: 200, turn: 8, scale: 0.7, opacity: 0.2 }],
])("a card %d places from the middle of %d", (place, count, look) => {
	const found = cardLook(place, count, row);
	for (const [key, value] of Object.entries(look))
		expect(found[key as keyof typeof look], key).toBeCloseTo(value);
});

// A negative speed leads to higher positions. At 2.7 the nearest card, 3, already lies ahead, so
// even a quick finger stops there, not at 4.
test.each([
	["slowly", 2.4, 0, 2],
	["slowly, more than half of the way", 2.6, -100, 3],
	["quickly, a little way", 2.1, -900, 3],
	["quickly back", 2.9, 900, 2],
	["quickly, when it is nearly there", 2.7, -900, 3],
])("a finger that leaves %s", (_, position, speed, rest) => {
	expect(restOf(position, speed)).toBe(rest);
});
