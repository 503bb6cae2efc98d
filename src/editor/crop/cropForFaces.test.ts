import { expect, test } from "vitest";
import { cropForFaces } from "./cropForFaces.ts";

const face = (x: number, y: number, size = 0.1) => ({
	x: x - size / 2,
	y: y - size / 2,
	width: size,
	height: size,
});
const upright = { width: 900, height: 1600 };
const wide = { width: 1600, height: 900 };

test.each([
	["nobody", wide, 9 / 16, []],
	["somebody in the middle", wide, 9 / 16, [face(0.5, 0.5)]],
	["a picture that fits", wide, 16 / 9, [face(0.1, 0.1)]],
])("%s leaves the middle in sight", (_, picture, aspect, faces) => {
	expect(cropForFaces(picture, aspect, faces)).toBeUndefined();
});

test.each([
	["on the left", wide, 9 / 16, [face(0.2, 0.5)]],
	["at the edge", wide, 9 / 16, [face(0.94, 0.5)]],
	["at the top", upright, 16 / 9, [face(0.5, 0.12)]],
	["side by side", wide, 9 / 16, [face(0.7, 0.5), face(0.8, 0.5, 0.08)]],
	["far from a smaller one", wide, 9 / 16, [face(0.2, 0.5)]],
])("faces %s are seen whole", (_, picture, aspect, faces) => {
	const others = faces.length > 1 ? [] : [face(0.6, 0.5, 0.03)];
	const crop = cropForFaces(picture, aspect, [...faces, ...others]);
	const [left = 0, top = 0, right = 0, bottom = 0] = crop ?? [];
	for (const { x, y, width, height } of faces) {
		expect(left).toBeLessThan(x);
		expect(top).toBeLessThan(y);
		expect(right).toBeGreaterThan(x + width);
		expect(bottom).toBeGreaterThan(y + height);
	}
	expect(Math.min(left, top, 1 - right, 1 - bottom)).toBeGreaterThan(-1e-9);
	const shape = ((right - left) * picture.width) / (bottom - top);
	expect(shape / picture.height).toBeCloseTo(aspect);
});

test.each([
	["no room for more than a head", 1.35],
	["no room for all of the hair", 1.1],
])(
	"a flat place with %s still shows the face and what is above it",
	(_, room) => {
		const at = face(0.5, 0.35, 0.3);
		const aspect = 1 / (room * at.height);
		const crop = cropForFaces({ width: 1000, height: 1000 }, aspect, [at]);
		const [, top = 0, , bottom = 0] = crop ?? [];
		expect(top).toBeLessThanOrEqual(at.y - (room - 1.01) * at.height);
		expect(bottom).toBeGreaterThanOrEqual(at.y + at.height - 1e-9);
	},
);

test("a face that is larger than the place lies in its middle", () => {
	const [left = 0, , right = 0] =
		cropForFaces(wide, 9 / 16, [face(0.7, 0.5, 0.5)]) ?? [];
	expect((left + right) / 2).toBeCloseTo(0.7);
});
