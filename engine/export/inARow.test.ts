/*
 * Feeds eight packets through one placer: the four stamped 1 s, each 2 s long, have to come out
 * half a second apart, from 1 to 2.5.
 */
import { EncodedPacket } from "mediabunny";
import { expect, test } from "vitest";
import { inARow } from "./inARow.ts";

test("packets that were given the same time follow each other, and others stay", () => {
	const placed = inARow(0.5);
	const given = [0, 0.5, 1, 1, 1, 1, 3, 3.5].map((sec) =>
		placed(
			new EncodedPacket(new Uint8Array(1), "key", sec, sec === 1 ? 2 : 0.5),
		),
	);
	const times = given.map(({ timestamp }) => timestamp);
	expect(times).toEqual([0, 0.5, 1, 1.5, 2, 2.5, 3, 3.5]);
	expect(given.every(({ duration }) => duration === 0.5)).toBe(true);
});
