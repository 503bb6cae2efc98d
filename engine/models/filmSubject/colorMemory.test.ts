import { expect, test } from "vitest";
import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { ColorMemory } from "./colorMemory.ts";

const size = { width: 64, height: 36 };

/** Somebody in red who walks before a grey wall, and a blue box. */
const isBody = (x: number, y: number, step: number) =>
	Math.abs(x - 20 - step) < 6 && y > 6;
const isBox = (x: number, y: number) => x > 50 && y > 20;

function paint(of: (x: number, y: number) => number): Float32Array {
	return Float32Array.from({ length: size.width * size.height }, (_, at) =>
		of(at % size.width, Math.floor(at / size.width)),
	);
}

const pictureAt = (step: number): Colors => ({
	...size,
	red: paint((x, y) => (isBody(x, y, step) ? 0.8 : isBox(x, y) ? 0.1 : 0.5)),
	green: paint((x, y) => (isBody(x, y, step) || isBox(x, y) ? 0.2 : 0.5)),
	blue: paint((x, y) => (isBox(x, y) ? 0.7 : isBody(x, y, step) ? 0.2 : 0.5)),
});

const wrongIn = ({ shares }: RoughMask, right: Float32Array) =>
	shares.filter((share, at) => share > 0.5 !== (right[at] as number) > 0.5)
		.length;

test("keeps parts that a look overlooks, drops what only one look sees, and lets in what stays", () => {
	const memory = new ColorMemory();
	const bodyAt = (step: number) => paint((x, y) => +isBody(x, y, step));
	const settle = (step: number, shares: Float32Array) =>
		memory.settle(pictureAt(step), { ...size, shares });
	for (let step = 0; step < 6; step++) settle(step, bodyAt(step));
	const legless = paint((x, y) => +(isBody(x, y, 6) && y < 26));
	expect(wrongIn(settle(6, legless), bodyAt(6))).toBeLessThan(6);
	const withBox = (step: number) =>
		paint((x, y) => +(isBody(x, y, step) || isBox(x, y)));
	expect(wrongIn(settle(7, withBox(7)), bodyAt(7))).toBeLessThan(6);
	for (let step = 8; step < 16; step++) settle(step, withBox(step));
	expect(wrongIn(settle(16, withBox(16)), withBox(16))).toBeLessThan(6);
});
