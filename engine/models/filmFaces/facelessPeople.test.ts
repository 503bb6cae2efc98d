/*
 * Checks who counts as faceless, how large their head may be and where it is guessed to be,
 * without any model: people are given in fractions of a 640 by 360 picture, faces in its pixels.
 */
import { expect, test } from "vitest";
import {
	facelessPeople,
	isHeadOf,
	topOf,
	upperPartOf,
} from "./facelessPeople.ts";

const picture = { width: 640, height: 360 };
const somebody = (
	left: number,
	top: number,
	width: number,
	height: number,
) => ({
	kind: 0,
	likelihood: 0.7,
	area: { left, top, width, height },
});
const face = (x: number, y: number, size: number) => ({
	centre: { x, y },
	width: size,
	height: size,
	angle: 0,
	certainty: 0.9,
});

const standing = somebody(0.4, 0.1, 0.15, 0.8);

test("people are faceless until a face is found where theirs must be", () => {
	const are = (thing: typeof standing, faces: ReturnType<typeof face>[]) =>
		facelessPeople([thing], faces, picture).length;
	expect(are(standing, [])).toBe(1);
	// The body spans 256 to 352 across and starts at 36, so the middle of a face may lie down to
	// 36 + 288 / 3 = 132: 60 is within that, 200 is not.
	expect(are(standing, [face(300, 60, 30)])).toBe(0);
	// On their clothes, or beside them.
	expect(are(standing, [face(300, 200, 30)])).toBe(1);
	expect(are(standing, [face(450, 60, 30)])).toBe(1);
	// Others are far away, or a coat.
	expect(are(somebody(0.4, 0.5, 0.03, 0.1), [])).toBe(0);
	expect(are({ ...standing, likelihood: 0.36 }, [])).toBe(0);
});

test("a head is no larger than the body allows, unless the picture's side cuts that", () => {
	const fits = (thing: typeof standing, size: number, x: number) =>
		facelessPeople([thing], [], picture).map((each) =>
			isHeadOf(face(x, 0.6 * size, size), each),
		);
	const upClose = somebody(0.4, 0, 0.2, 1);
	// A body 128 wide allows a head of 128 / 1.4, about 91. Where the side cuts it, only the
	// height limits the head, to 0.7 * 360 = 252.
	expect(fits(upClose, 80, 320)).toEqual([true]);
	expect(fits(upClose, 200, 320)).toEqual([false]);
	expect(fits(somebody(0.8, 0, 0.2, 1), 200, 600)).toEqual([true]);
});

test("the head of somebody upright is where they are seen at their top", () => {
	const [person] = facelessPeople([standing], [], picture);
	if (!person) throw new Error("Nobody is there.");
	const part = upperPartOf(person);
	const shownAt = (x: number) => ({
		width: 64,
		height: 64,
		shares: Float32Array.from({ length: 64 * 64 }, (_, at) => {
			const across =
				part.centre.x + (((at % 64) + 0.5) / 64 - 0.5) * part.width;
			// A strip 30 pixels wide, the same in each row: the mask decides only where the head
			// is across, while its top, at 36, comes from the body.
			return +(Math.abs(across - x) < 15);
		}),
	});
	const head = topOf(person, shownAt(280));
	expect(head.centre.x).toBeCloseTo(280, -1);
	expect(head.centre.y - head.height / 2).toBeCloseTo(36, 0);
	// In the dark nobody is seen.
	expect(topOf(person, shownAt(-99)).centre.x).toBeCloseTo(304, 0);
});
