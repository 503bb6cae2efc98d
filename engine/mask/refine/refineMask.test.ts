import { expect, test } from "vitest";
import { colorsOf } from "../colors.ts";
import { refinePixels } from "./refineMask.ts";

const side = 256;
const seenSide = 64;

/** How much of a place is the subject: a ball with a soft edge, on a stick as thin as a straw. */
function truth(x: number, y: number): number {
	const ball = (70.5 - Math.hypot(x - 128, y - 100)) / 5 + 0.5;
	const stick = y > 100 ? 3 - Math.abs(x - 128) : 0;
	return Math.min(1, Math.max(0, ball, stick));
}

const mix = (one: number[], other: number[], share: number) =>
	one.map((part, at) => share * part + (1 - share) * (other[at] as number));

test("finds the edge of what a model saw too small, by its colours", () => {
	const data = new Uint8ClampedArray(side * side * 4).fill(255);
	for (let y = 0; y < side; y++)
		for (let x = 0; x < side; x++) {
			const grain = ((x * 7 + y * 13 + x * y) % 17) - 8;
			const ball = [190 + grain, 90 + (y >> 2) + grain, 40 + grain];
			const wall = x % 64 < 32 ? [40, 90, 160 + grain] : [60, 140, 190 + grain];
			data.set(mix(ball, wall, truth(x, y)), (y * side + x) * 4);
		}
	const scale = side / seenSide;
	// The model's edge lies aside, and is ragged.
	const shares = Float32Array.from({ length: seenSide ** 2 }, (_, at) => {
		const [x, y] = [at % seenSide, Math.floor(at / seenSide)];
		const aside = 1.5 + ((x * 5 + y * 3) % 3) - 1;
		return truth((x + aside) * scale, y * scale) > 0.5 ? 0.97 : 0.02;
	});
	const picture = { width: side, height: side, data };
	const seen = { width: seenSide, height: seenSide, shares };
	const alpha = refinePixels(picture, colorsOf(picture), seen);
	let wrong = 0;
	for (const [at, value] of alpha.entries()) {
		const [x, y] = [at % side, Math.floor(at / side)];
		if (y > 240) continue;
		wrong += Math.abs(value / 255 - truth(x, y));
	}
	// In pixels; the edge is 580 long.
	expect(wrong).toBeLessThan(550);
});

/** Colours that change from place to place, like those of leaves in the sun. */
function leaves(x: number, y: number): number[] {
	const light =
		Math.abs(Math.sin((x >> 1) * 12.9898 + (y >> 1) * 78.233) * 43758.5453) % 1;
	return [150 * light, 40 + 170 * light, 120 * light];
}

test.each([
	["a dark suit", [20, 30, 30]],
	["a face", [220, 170, 140]],
])("draws a clean line around %s before leaves", (_name, color) => {
	const data = new Uint8ClampedArray(side * side * 4).fill(255);
	const isThere = (x: number, y: number) => Math.hypot(x - 128, y - 128) < 70;
	for (let y = 0; y < side; y++)
		for (let x = 0; x < side; x++)
			data.set(isThere(x, y) ? color : leaves(x, y), (y * side + x) * 4);
	const scale = side / seenSide;
	const shares = Float32Array.from({ length: seenSide ** 2 }, (_, at) =>
		isThere((at % seenSide) * scale, Math.floor(at / seenSide) * scale) ? 1 : 0,
	);
	const picture = { width: side, height: side, data };
	const seen = { width: seenSide, height: seenSide, shares };
	const alpha = refinePixels(picture, colorsOf(picture), seen, 2);
	// Each row enters the subject once and leaves it once, and little of it is half see-through.
	let [crossings, half] = [0, 0];
	for (const [at, value] of alpha.entries()) {
		if (at && value > 127 !== (alpha[at - 1] as number) > 127) crossings++;
		if (value > 25 && value < 230) half++;
	}
	expect(crossings).toBeLessThanOrEqual(2 * 150);
	expect(half).toBeLessThan(2 * 440);
});
