import { expect, test } from "vitest";
import { facelessPeople, headOf } from "./closeHeads.ts";

const picture = { width: 640, height: 360 };
const size = { width: 64, height: 36 };
const nobody = { ...size, shares: new Float32Array(64 * 36) };
const somebody = (left: number, width: number, top = 0, height = 1 - top) => ({
	kind: 0,
	likelihood: 0.7,
	area: { left, top, width, height },
});
const face = (x: number, y: number, certainty = 0.9) => ({
	centre: { x, y },
	width: 60,
	height: 60,
	angle: 0,
	certainty,
});

/** A head of a tenth of the picture's width around `x`, over shoulders. */
const standing = (x: number) => ({
	...size,
	shares: Float32Array.from({ length: 64 * 36 }, (_, at) => {
		const far = Math.abs((at % 64) + 0.5 - x * 64);
		return at < 64 * 10 ? +(far < 3.2) : +(far < 9);
	}),
});

test("somebody up close whose face can't be told has a head, no larger than theirs can be", () => {
	const heads = (
		thing: ReturnType<typeof somebody>,
		{ faces = [], maybe = [], people = nobody }: Partial<Seen> = {},
	) =>
		facelessPeople([thing], faces, picture).map((each) => {
			const { centre, width } = headOf(each, maybe, people, picture);
			return [Math.round(centre.x), Math.round(width)];
		});
	// In the dark, by the size of the body; at the picture's side only a part of it is seen.
	expect(heads(somebody(0.25, 0.5))).toEqual([[320, 162]]);
	expect(heads(somebody(0.4, 0.2, 0.1, 0.8))).toEqual([[320, 72]]);
	expect(heads(somebody(0.9, 0.1))).toEqual([[639, 126]]);
	// By what is seen of it, wherever the arms reach.
	expect(heads(somebody(0.1, 0.6), { people: standing(0.5) })).toEqual([
		[320, 60],
	]);
	// A face is known, or seen from the side; what lies lower is none. Others are far away.
	expect(heads(somebody(0.25, 0.5), { faces: [face(320, 60)] })).toEqual([]);
	expect(heads(somebody(0.25, 0.5), { maybe: [face(300, 50)] })).toEqual([
		[300, 60],
	]);
	expect(heads(somebody(0.25, 0.5), { maybe: [face(300, 200)] })).toEqual([
		[320, 162],
	]);
	expect(heads(somebody(0.25, 0.1, 0.5, 0.3))).toEqual([]);
});

interface Seen {
	faces: ReturnType<typeof face>[];
	maybe: ReturnType<typeof face>[];
	people: typeof nobody;
}
