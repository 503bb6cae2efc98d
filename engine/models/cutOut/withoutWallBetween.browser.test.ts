/*
 * Paints two people in front of a wall, pixel by pixel, with a gap between them, and compares the
 * mean share that is left in the gap, the hair and the badge.
 */
import { expect, test } from "vitest";
import { type Place, placeAt } from "../../mask/parts/areas.ts";
import { withoutWallBetween } from "./withoutWallBetween.ts";

const size = { width: 200, height: 150 };
/**
 * With its centre at (70, 58), the circle kept for hair has its middle at (70, 54) and a radius of
 * 20 pixels, which covers all of `isHair`.
 */
const head = { length: 20, angle: 0, cos: 1, sin: 0 };

const isSubject = ({ x, y }: Place) => x > 0.2 && x < 0.8 && y > 0.3;
const isGap = ({ x, y }: Place) => Math.abs(x - 0.5) < 0.03 && y > 0.5;
/**
 * At about 180 pixels it is far above the least size of a gap, 12 here, but only one person is
 * around it.
 */
const isBadge = ({ x, y }: Place) =>
	Math.abs(x - 0.3) < 0.03 && Math.abs(y - 0.8) < 0.05;
/** It has the colour of the wall, and no outline takes it in. */
const isHair = ({ x, y }: Place) => Math.abs(x - 0.35) < 0.06 && y < 0.36;

const maskOf = (isThere: (place: Place) => boolean) => ({
	...size,
	shares: Float32Array.from({ length: size.width * size.height }, (_, at) =>
		Number(isThere(placeAt(at, size))),
	),
});

test.each([
	["takes out the wall between people", true, 0],
	["leaves all where people may not be outlined", false, 1],
])("%s, never their hair or a badge of its colour", (_, isKnown, left) => {
	const canvas = new OffscreenCanvas(size.width, size.height);
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const subject = maskOf(isSubject);
	for (const at of subject.shares.keys()) {
		const place = placeAt(at, size);
		const isPlain = !isSubject(place) || isGap(place) || isHair(place);
		context.fillStyle = isPlain || isBadge(place) ? "#46c" : "#a42";
		context.fillRect(at % size.width, Math.floor(at / size.width), 1, 1);
	}
	const outline = (isMine: (x: number) => boolean) => ({
		...maskOf(
			(place) =>
				isSubject(place) && !isGap(place) && !isHair(place) && isMine(place.x),
		),
		verdict: 1,
		isClear: true,
	});
	// Together they cover about 91% of the subject, just over the 90% needed, so a larger gap or
	// more hair would leave all as it is. One alone covers about half.
	const people = [outline((x) => x < 0.5), outline((x) => x >= 0.5)];

	const { shares } = withoutWallBetween(
		canvas,
		subject,
		size,
		isKnown ? people : people.slice(1),
		[{ ...head, centre: { x: 70, y: 58 } }],
	);
	// Places outside the subject have no share and would lower the mean, as above the hair.
	const shareOf = (isThere: (place: Place) => boolean) => {
		const own = shares.filter((_, at) => {
			const place = placeAt(at, size);
			return isSubject(place) && isThere(place);
		});
		return own.reduce((sum, share) => sum + share, 0) / own.length;
	};
	expect(shareOf(isGap)).toBeCloseTo(left, 1);
	expect(shareOf(isHair)).toBe(1);
	expect(shareOf(isBadge)).toBe(1);
});
