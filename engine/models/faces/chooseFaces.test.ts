/*
 * Runs the choice on made-up sights and things, and compares only how many faces are kept and how
 * many people remain without one, not which they are.
 */
import { expect, test } from "vitest";
import type { NamedThing } from "../answers/findThings.ts";
import { chooseFaces, type Sight } from "./chooseFaces.ts";

/** A sight by its middle and size. */
const sight = (
	[x, y, size]: readonly [number, number, number],
	certainty: number,
	mesh = 0,
): Sight => ({
	area: { left: x - size / 2, top: y - size / 2, width: size, height: size },
	angle: 0,
	certainty,
	mesh,
});
const thing = (kind: number, left: number): NamedThing => ({
	kind,
	likelihood: 0.8,
	area: { left, top: 0.2, width: 0.3, height: 0.8 },
});
const [left, right] = [thing(0, 0.1), thing(0, 0.6)];
const dog = thing(16, 0.6);
/**
 * Its middle is one face height below the top of `left`, (0.3 - 0.2) / 0.1, and it has a third of
 * the width, so it can be a head. The belly, at 0.6, is four heights below.
 */
const onLeft = [0.25, 0.3, 0.1] as const;
const onRight = [0.75, 0.3, 0.1] as const;

test.each<[string, Sight[], NamedThing[], faces: number, faceless: number]>([
	["a profile on somebody", [sight(onLeft, 1.3)], [left], 1, 0],
	["a belly", [sight([0.25, 0.6, 0.1], 2)], [left], 0, 1],
	[
		"a blurred face, the only one on somebody",
		[sight(onLeft, 0.5)],
		[left],
		1,
		0,
	],
	["a cloud", [sight(onLeft, 1.4, 0.6)], [], 0, 0],
	["a face whose body isn't seen", [sight(onLeft, 2, 1)], [], 1, 0],
	["a dog", [sight(onRight, 2.6, 1)], [dog], 0, 0],
	[
		"a small face that was seen once, beside one as large",
		[sight(onLeft, 2, 1), sight(onRight, 0.7, 1)],
		[left],
		2,
		0,
	],
	[
		"what seems to be between two that touch",
		[
			sight([0.2, 0.3, 0.1], 2, 1),
			sight([0.3, 0.3, 0.1], 2, 1),
			sight([0.25, 0.3, 0.1], 0.7, 1),
		],
		[left],
		2,
		0,
	],
	["somebody without a face", [sight(onLeft, 2, 1)], [left, right], 1, 1],
])("%s", (_, sights, things, faces, faceless) => {
	const chosen = chooseFaces(sights, things);
	expect(chosen.faces).toHaveLength(faces);
	expect(chosen.faceless).toHaveLength(faceless);
});
