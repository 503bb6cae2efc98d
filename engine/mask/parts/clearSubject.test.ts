import { expect, test } from "vitest";
import { clearSubject } from "./clearSubject.ts";

const side = 100;

type Seen = readonly [
	box: [left: number, top: number, right: number, bottom: number],
	share: number,
];

/** What a model thinks: boxes, each as likely as it says. */
function roughMask(...seen: Seen[]) {
	const shares = new Float32Array(side * side);
	for (const [[left, top, right, bottom], share] of seen)
		for (let y = top; y < bottom; y++)
			shares.fill(share, y * side + left, y * side + right);
	return { width: side, height: side, shares };
}

const person: Seen = [[20, 20, 50, 100], 1];

const inPerson = [35, 55] as const;
const beside = [80, 46] as const;
const near = [52, 46] as const;

test.each<[string, Seen[], readonly [x: number, y: number], 0 | 1 | undefined]>(
	[
		["no hole in somebody", [person, [[30, 50, 40, 60], 0.6]], inPerson, 1],
		["two people", [person, [[70, 30, 90, 100], 0.95]], beside, 1],
		["no remains of others", [person, [[70, 30, 90, 60], 0.7]], beside, 0],
		["no edge of others", [person, [[51, 30, 90, 60], 0.7]], near, 0],
		["no veil over the rest", [person, [[60, 0, 100, 100], 0.3]], beside, 0],
		["no crumbs", [person, [[78, 45, 82, 48], 1]], beside, 0],
		["no hills on a horizon", [[[0, 30, 100, 60], 1]], beside, undefined],
		["a thing from side to side", [[[0, 20, 100, 90], 1]], beside, 1],
		[
			"nothing that only might be",
			[[[30, 30, 70, 70], 0.6]],
			beside,
			undefined,
		],
		["nothing where nothing is", [], beside, undefined],
	],
)("leaves %s", (_name, seen, [x, y], share) => {
	const subject = clearSubject(roughMask(...seen));
	expect(subject?.shares[y * side + x]).toBe(share);
});
