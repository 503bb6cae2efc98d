import { expect, test } from "vitest";
import { distinctFaces } from "./findFaces.ts";

const face = (x: number, y: number, width: number, height: number) => ({
	box: { x, y, width, height },
});

test("a face that is seen once more in its own hair counts once, two cheek to cheek are two", () => {
	const [own, hair] = [
		face(0.38, 0.3, 0.31, 0.25),
		face(0.45, 0.21, 0.2, 0.16),
	];
	expect(distinctFaces([hair, own])).toEqual([own]);
	const [left, right] = [
		face(0.2, 0.3, 0.2, 0.25),
		face(0.36, 0.32, 0.2, 0.24),
	];
	expect(distinctFaces([right, left])).toEqual([left, right]);
});
