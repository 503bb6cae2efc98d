/*
 * Checks that dropping each set's repeated first byte also lowers its length, 0a to 09 and 06 to
 * 05, and that unused bits come back set, 03 as ff.
 */
import { expect, test } from "vitest";
import { mendDescription } from "./mendDescription.ts";

const bytes = (text: string) =>
	Uint8Array.from(text.split(" "), (byte) => Number.parseInt(byte, 16));

test("what Firefox has written twice stands there once, and other descriptions stay", () => {
	const mended = bytes(
		"01 64 00 1e ff e1 00 09 67 64 00 1e ac d9 41 41 9f 01 00 05 68 eb ec b2 2c",
	);
	const doubled = bytes(
		"01 64 00 1e 03 01 00 0a 67 67 64 00 1e ac d9 41 41 9f 01 00 06 68 68 eb ec b2 2c",
	);
	expect(mendDescription(doubled)).toEqual(mended);
	expect(mendDescription(mended)).toEqual(mended);
});
