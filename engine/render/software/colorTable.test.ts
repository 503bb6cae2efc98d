import { expect, test } from "vitest";
import { type Adjustments, adjustmentsOf } from "../adjustments.ts";
import type { Pass } from "../framePlan.ts";
import { yuvColors } from "../yuvColors.ts";
import { ColorTable } from "./colorTable.ts";

const film = { matrix: "bt709", fullRange: false } as const;
const table = (passes: Pass[], space: Parameters<typeof yuvColors>[0] = film) =>
	new ColorTable(passes, yuvColors(space, 720));

/** A picture of one colour: its luma, and its differences to blue and red. */
function change(color: [number, number, number], colors: ColorTable): number[] {
	const [luma, blue, red] = color;
	const planes = new Uint8Array([luma, luma, luma, luma, blue, red]);
	colors.apply(planes, 2, 2);
	return [planes[0], planes[4], planes[5]] as number[];
}

test.each([
	["black", [16, 128, 128]],
	["white", [235, 128, 128]],
	["pure red", [63, 102, 240]],
	["pure blue", [32, 240, 118]],
	["skin", [150, 110, 155]],
])("%s stays as it is without passes", (_, color) => {
	expect(change(color as [number, number, number], table([]))).toEqual(color);
});

/** The largest difference in one of the three values. */
const apart = (a: readonly number[], b: readonly number[]) =>
	Math.max(...a.map((value, i) => Math.abs(value - (b[i] as number))));

test("colours are changed like a shader changes them", () => {
	const swap = [0, 1].flatMap((b) =>
		[0, 1].flatMap((g) => [0, 1].flatMap((r) => [b, g, r])),
	);
	const redToBlue: Pass = { kind: "lut", size: 2, data: swap, intensity: 1 };
	const blue = change([63, 102, 240], table([redToBlue]));
	expect(apart(blue, [32, 240, 118])).toBeLessThanOrEqual(3);
	const values = adjustmentsOf({ saturation: -50 }, 1) as Adjustments;
	const grey = change([63, 102, 240], table([{ kind: "adjust", values }]));
	expect(apart(grey, [63, 128, 128])).toBeLessThanOrEqual(1);
});

test("films in other colour systems come out in the one that is saved", () => {
	const old = table([], { matrix: "smpte170m", fullRange: false });
	// Pure red, as old films store it.
	const red = change([81, 90, 240], old);
	expect(apart(red, [63, 102, 240])).toBeLessThanOrEqual(1);
	const full = table([], { matrix: "bt709", fullRange: true });
	expect(change([255, 128, 128], full)).toEqual([235, 128, 128]);
});
