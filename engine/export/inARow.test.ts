import { EncodedPacket } from "mediabunny";
import { expect, test } from "vitest";
import { inARow } from "./inARow.ts";

test("packets that were given the same time follow each other, and others stay", () => {
	const placed = inARow(0.5);
	const times = [0, 0.5, 1, 1, 1, 1, 3, 3.5].map(
		(sec) =>
			placed(new EncodedPacket(new Uint8Array(1), "key", sec, 0.5)).timestamp,
	);
	expect(times).toEqual([0, 0.5, 1, 1.5, 2, 2.5, 3, 3.5]);
});
