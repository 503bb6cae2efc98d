/*
 * Checks how one outline is picked from several answers to a tap, and how an outline then gains
 * its ends, on masks small enough to count by hand. Digits 0 to 9 become shares from 0 to 1, so
 * inputs and expected results read as pictures.
 */
import { expect, test } from "vitest";
import { completed, likeliestThing } from "./likeliestThing.ts";

const maskOf = (...rows: string[]) => ({
	width: (rows[0] as string).length,
	height: rows.length,
	shares: Float32Array.from(rows.join(""), (sign) => Number(sign) / 9),
});

const patch = maskOf("00000000", "00090000", "00090000", "00000000");
const balloon = maskOf("00999000", "00999000", "00999000", "00000000");
/**
 * Columns 5 and 6 are empty, so the strip in column 7 does not hang together with the tapped piece
 * and is cut off: what remains equals balloon.
 */
const alike = maskOf("00999009", "00999009", "00999009", "00000000");
const withSky = maskOf("99999999", "99999999", "64646464", "99999999");
const unsure = maskOf("00333000", "00393000", "00393000", "00000000");

// In the first case the patch has 2 of the balloon's 9 places, 0.22, too few to replace it as a
// thing of its own, which takes more than 0.28.
test.each([
	["the whole thing for a part of it", unsure, [0.95, 0.94, 0.85], balloon],
	["the part when the whole is a guess", patch, [0.99, 0.2, 0.2], patch],
	["what is all that was tapped, for sure", patch, [0.99, 0.98, 0.9], patch],
])("takes %s", (_name, only, [part, whole, all] = [], expected) => {
	const answers = [
		{ mask: patch, score: part as number },
		{ mask: alike, score: whole as number },
		{ mask: withSky, score: all as number },
	];
	// On 8 by 4 places this tap falls in column 3, row 2.
	expect(likeliestThing(only, answers, { x: 0.45, y: 0.5 })).toEqual(expected);
});

test("takes a glass without the cable beside it", () => {
	const glass = maskOf("00000000", "00990000", "00990000", "00000000");
	const both = maskOf("00000000", "00999990", "00999990", "00000000");
	const only = maskOf("00000000", "00993330", "00993330", "00000000");
	const answers = [
		{ mask: glass, score: 0.93 },
		{ mask: both, score: 0.97 },
	];
	expect(likeliestThing(only, answers, { x: 0.3, y: 0.5 })).toEqual(glass);
});

// The bag is less like the only answer than both are, about 0.61 against 0.81, so likeness can't
// speak for it; its clearness must.
test("takes one of two bags that stand side by side", () => {
	const bag = maskOf("00000000", "09900000", "09900000", "09900000");
	const both = maskOf("00000000", "09966000", "09966000", "09955000");
	const answers = [
		{ mask: bag, score: 0.9 },
		{ mask: both, score: 0.88 },
	];
	expect(likeliestThing(both, answers, { x: 0.2, y: 0.5 })).toEqual(bag);
});

// The body has 28 places, so a new end must stay below 0.15 * 28 = 4.2. Arm and foot have 4 each
// and are taken in; the strip of 5 on the left is not. The empty second row keeps arm and strip
// two separate pieces.
test("gives a thing its overlooked arm and foot, and leaves what lies beside it", () => {
	const rows = (...ends: [string, string][]) =>
		maskOf(...ends.map(([left, right]) => `${left}9999${right}`));
	const body = rows(
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
	);
	const seen = rows(
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "3300"],
		["0000", "3300"],
	);
	const subject = rows(
		["9999", "0000"],
		["0000", "0000"],
		["0009", "0000"],
		["0009", "0000"],
		["0009", "0000"],
		["0009", "9900"],
		["0009", "9900"],
	);
	const whole = rows(
		["9999", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "0000"],
		["0000", "9900"],
		["0000", "9900"],
	);
	expect(completed(body, [seen], subject)).toEqual(whole);
});
