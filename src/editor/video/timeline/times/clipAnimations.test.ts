/*
 * Sets animations on single items and reads them back as spans in seconds from the item's start.
 * The cases cover the usual length of a first animation, the limits on a chosen span, and how
 * coming in and going out share the item.
 */
import { expect, test } from "vitest";
import { item } from "../timelineFixtures.ts";
import {
	type AnimationPart,
	type AnimationSpan,
	animationSpan,
	setAnimation,
	setAnimationSpan,
} from "./clipAnimations.ts";

test.each<[AnimationPart, number, AnimationSpan]>([
	["start", 6, [0, 1]],
	["start", 1.2, [0, 0.6]],
	["end", 6, [5, 6]],
	["combo", 6, [2, 4]],
	["combo", 1.2, [0.3, 0.9]],
])("a first animation (%s) of %d seconds plays %j", (part, length, span) => {
	// Starting the item at 3 shows that its place on the timeline doesn't count.
	const animated = setAnimation(item("a", 3, length), part, "zoom.glsl");
	const [from, to] = animationSpan(animated, part);
	expect([from, to]).toEqual(span.map((time) => expect.closeTo(time)));

	const longer = setAnimationSpan(animated, part, [from, to + 0.1]);
	const other = setAnimation(longer, part, "fade.glsl");
	expect(animationSpan(other, part)).toEqual(animationSpan(longer, part));
	// Without a file the times return to zero; toEqual passes over keys that are undefined.
	expect(setAnimation(other, part, undefined)).toEqual(item("a", 3, length));
});

// A combo too near the end moves its start back: 4 - 0.2 = 3.8.
test.each<[AnimationPart, AnimationSpan, AnimationSpan]>([
	["start", [0, 5], [0, 4]],
	["start", [0, 0.01], [0, 0.1]],
	["end", [1, 4], [1, 4]],
	["combo", [3.95, 4], [3.8, 4]],
	["combo", [1, 1.1], [1, 1.2]],
])("%s of a four second clip: %j becomes %j", (part, wanted, span) => {
	const set = setAnimationSpan(item("a", 0, 4), part, wanted);
	const [from, to] = animationSpan(set, part);
	expect([from, to]).toEqual(span.map((time) => expect.closeTo(time)));
});

test("coming in and going out never play at the same time", () => {
	const moving = setAnimation(item("a", 0, 4), "end", "fade.glsl");
	const inside = (changed: typeof moving) =>
		[...animationSpan(changed, "start"), ...animationSpan(changed, "end")].map(
			(time) => Math.round(time * 100) / 100,
		);
	const longIn = setAnimationSpan(moving, "start", [0, 3.5]);
	expect(inside(longIn)).toEqual([0, 3.5, 3.5, 4]);
	// The part being set leaves the other at most its shortest length, 0.1, so 4 becomes 3.9.
	expect(inside(setAnimationSpan(longIn, "start", [0, 4]))).toEqual([
		0, 3.9, 3.9, 4,
	]);
	expect(inside(setAnimationSpan(longIn, "end", [1, 4]))).toEqual([0, 1, 1, 4]);
});
