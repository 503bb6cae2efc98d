/*
 * Checks which disagreements between looks count as a fault in a cut-out. Subject and looks are
 * drawn from the same few boxes; a case replaces one look of an agreeing set and chooses whether
 * the small piece is painted like the subject or like the background. Both the looks and the
 * colours therefore decide the outcome.
 */
import { expect, test } from "vitest";
import { looksWrong } from "./looksWrong.ts";

const size = { width: 100, height: 100 };

interface Box {
	left: number;
	top: number;
	side: number;
}

/** A large subject at the left, and a small piece beside it that may belong to it. */
const body: Box = { left: 10, top: 30, side: 60 };
/**
 * It covers 225 of the subject's 3825 places, about 0.06: above the limit of 0.015 for background,
 * but far below the 0.25 for what was overlooked. So its colour decides.
 */
const piece: Box = { left: 70, top: 60, side: 15 };
/**
 * These 1600 places are about 0.42 of the subject, enough to count as overlooked whatever their
 * colour.
 */
const half: Box = { left: 30, top: 30, side: 40 };

const isIn = ({ left, top, side }: Box, at: number) => {
	const [x, y] = [at % size.width, Math.floor(at / size.width)];
	return x >= left && x < left + side && y >= top && y < top + side;
};

/** What a look sees: boxes with a share for each, of which the last counts. */
const look = (...boxes: [Box, number][]) => ({
	...size,
	shares: Float32Array.from(
		{ length: size.width * size.height },
		(_, at) => boxes.findLast(([box]) => isIn(box, at))?.[1] ?? 0,
	),
});

const all = look([body, 1], [piece, 1]);
const withoutPiece = look([body, 1]);
const agreed = { afar: all, closer: all, people: all, near: undefined };

test.each([
	["nothing where all agree", {}, true, false],
	[
		"nothing in an edge that lies a little elsewhere",
		{ closer: look([{ ...body, left: 12 }, 1], [piece, 1]) },
		true,
		false,
	],
	[
		"a piece of the background that one look denies",
		{ closer: withoutPiece },
		true,
		true,
	],
	[
		"nothing in such a piece that has the subject's colour",
		{ closer: withoutPiece },
		false,
		false,
	],
	[
		"much that one look has overlooked",
		{ afar: look([body, 1], [piece, 1], [half, 0]) },
		false,
		true,
	],
	[
		"much of which many looks don't know whether it is somebody",
		{ near: look([body, 1], [piece, 1], [half, 0.6]) },
		false,
		true,
	],
] as const)("finds %s", (_name, looks, isPlain, isWrong) => {
	// Mapping a Float32Array gives numbers again, so the flags are stored as 1 and 0, and the
	// colour channels made from them are Float32Arrays too.
	const isPainted = all.shares.map((_, at) =>
		Number(isIn(body, at) || (!isPlain && isIn(piece, at))),
	);
	const colors = {
		...size,
		red: isPainted.map((is) => (is ? 0.8 : 0.2)),
		green: isPainted.map(() => 0.4),
		blue: isPainted.map((is) => (is ? 0.2 : 0.8)),
	};
	expect(looksWrong(all, { ...agreed, ...looks }, colors)).toBe(isWrong);
});
