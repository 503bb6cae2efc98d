import { expect, test } from "vitest";
import { i420Size, writeI420 } from "./i420.ts";

test("a drawn picture becomes planes from top to bottom", () => {
	const [black, white, red, blue] = [0, 0xffffff, 0x0000ff, 0xff0000];
	// The bottom rows come first: blue, then red, white and black above.
	const pixels = [
		...[blue, blue, blue, blue],
		...[blue, blue, blue, blue],
		...[red, red, white, black],
		...[red, red, white, black],
	];
	const planes = new Uint8Array(i420Size(4, 4));
	writeI420(new Uint32Array(pixels), 4, 4, planes);
	expect(Array.from(planes)).toEqual([
		...[63, 63, 235, 16],
		...[63, 63, 235, 16],
		...[32, 32, 32, 32],
		...[32, 32, 32, 32],
		...[102, 128, 240, 240],
		...[240, 128, 118, 118],
	]);
});
