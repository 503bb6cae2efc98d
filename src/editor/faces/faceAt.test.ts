import { expect, test } from "vitest";
import { faceAt } from "./faceAt.ts";

const face = (x: number, y: number, width: number, height: number) => ({
	box: { x, y, width, height },
});
/** On a picture twice as wide as high; the second one overlaps the first. */
const faces = [
	face(0.1, 0.2, 0.2, 0.5),
	face(0.25, 0.2, 0.2, 0.5),
	face(0.8, 0.7, 0.05, 0.1),
];

test.each<[string, number, number, number | undefined]>([
	["on a face", 0.15, 0.5, 0],
	["on two faces, nearer to the second", 0.29, 0.45, 1],
	["beside a small face", 0.86, 0.75, 2],
	["farther from it than it is large", 0.9, 0.75, undefined],
	["on one face, with a larger one nearby", 0.82, 0.72, 2],
])("a tap %s", (_, x, y, expected) => {
	expect(faceAt(faces, { x, y }, 2)).toBe(expected);
});
