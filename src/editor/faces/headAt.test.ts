import { expect, test } from "vitest";
import { headAt } from "./headAt.ts";

const place = { x: 0.5, y: 0.3 };
const near = { x: 0.4, y: 0.3, width: 0.05, height: 0.1 };
const far = { x: 0, y: 0, width: 0.2, height: 0.4 };
const standing = { left: 0.45, top: 0.25, width: 0.1, height: 0.6 };

test.each([
	["somebody whose face wasn't found", [far], [standing], 0.11],
	["somebody else, beside a face", [far, near], [], 0.1],
	["the only one", [], [], 0.15],
])("points at %s", (_, faces, faceless, height) => {
	const head = headAt(place, { faces, faceless }, 2);
	expect(head.height).toBeCloseTo(height, 2);
	expect(head.width).toBeCloseTo(head.height / 2.5, 2);
	expect(head.x + head.width / 2).toBeCloseTo(place.x);
	expect(head.y + head.height / 2).toBeCloseTo(place.y);
});
