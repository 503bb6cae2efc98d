/*
 * Checks how picked clips are spread over a template's places, through addPicked, emptyPlace and
 * fillCurrent. Fillings are built by hand with no optional places, and results are read back as a
 * list of lengths, so each case states needs, picks and outcome as plain numbers.
 */
import { expect, test } from "vitest";
import {
	addPicked,
	emptyPlace,
	type Filling,
	fillCurrent,
	isEnough,
} from "./filling.ts";

const emptyOf = (...needed: number[]): Filling => ({
	places: needed.map((neededSec, at) => ({
		slotClipId: `clip_${at}`,
		neededSec,
		isOptional: false,
	})),
	fills: needed.map(() => undefined),
	picked: [],
	current: 0,
});
const clip = (durationSec?: number) => ({
	path: `${durationSec}`,
	durationSec,
});
const lengthsIn = ({ fills }: Filling) =>
	fills.map((fill) => fill && (fill.durationSec ?? "photo"));

// For needs 1 and 3 with picks 5 and 2, the 5 first takes place 0; the 2 fits only there, so the 5
// is seated again in place 1, giving 2 and 5.
test.each([
	["in order", [1, 2], [5, 6], [5, 6], undefined],
	["photos anywhere", [9, 9], [undefined, 20], ["photo", 20], undefined],
	["what is too short where it fits", [3, 1], [2, 5], [5, 2], undefined],
	["long ones make room for short ones", [1, 3], [5, 2], [2, 5], undefined],
	["what fits nowhere stays outside", [3, 1], [2, 2], [undefined, 2], 0],
	["nobody cuts hairs", [2], [1.98], [1.98], undefined],
	["more than there are places", [1], [4, 5], [4], undefined],
] as const)("places are filled: %s", (_, needed, picked, filled, current) => {
	const filling = addPicked(emptyOf(...needed), picked.map(clip));
	expect(lengthsIn(filling)).toEqual(filled);
	expect(filling.current).toBe(current);
	expect(isEnough(filling)).toBe(current === undefined);
});

test("a place that was emptied is the next one, and takes what was picked before", () => {
	const full = addPicked(emptyOf(1, 1, 3), [
		clip(7),
		clip(8),
		clip(9),
		clip(2),
	]);
	// The 2 found no place but stays in picked as its fourth entry, too short for the emptied
	// place's 3.
	const emptied = emptyPlace(full, 2);
	const [long, , , short] = emptied.picked;
	if (!long || !short) throw new Error("Nothing was picked");
	expect(fillCurrent(emptied, short)).toBe(emptied);
	expect(lengthsIn(fillCurrent(emptied, long))).toEqual([7, 8, 7]);
	// What comes later leaves what has its place alone.
	expect(lengthsIn(addPicked(emptied, [clip(2), clip(5)]))).toEqual([7, 8, 5]);
});
