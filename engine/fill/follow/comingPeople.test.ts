/*
 * Checks at which times `ComingPeople` finds somebody at 0.4 covered by another.
 */
import { expect, test } from "vitest";
import { ComingPeople } from "./comingPeople.ts";
import type { SeenThing } from "./thingTrail.ts";

const person = (left: number): SeenThing => ({
	kind: 0,
	area: { left, top: 0.3, width: 0.1, height: 0.5 },
});

/** Somebody stands still while others are elsewhere; things are looked for in every fourth look. */
const looksWith = (otherAt: (look: number) => number) =>
	Array.from({ length: 17 }, (_, at) => ({
		timeSec: at / 10,
		things: at % 4 ? undefined : [person(0.4), person(otherAt(at))],
	}));

// At 0.47 the other covers 0.3 of the place from the start, more than `togetherShare`, and isn't
// counted as coming.
test.each([
	["comes by", (at: number) => 0.72 - 0.04 * at, [false, true, false]],
	["stands beside from the start", () => 0.47, [false, false, false]],
	["never comes near", () => 0.8, [false, false, false]],
])("knows when somebody hides who goes: %s", (_name, otherAt, hides) => {
	const looks = looksWith(otherAt);
	const coming = new ComingPeople(looks, 0, person(0.4).area);
	// In look 8 whoever comes by is at 0.4 too: all is covered, which gives 0.6.
	const seen = [0.1, 0.8, 1.6].map((timeSec) => coming.shareAt(timeSec) > 0.3);
	expect(seen).toEqual(hides);
});
