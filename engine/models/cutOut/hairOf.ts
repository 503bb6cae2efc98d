import { possibleShare } from "../../mask/parts/clearness.ts";
import type { Area, Size } from "../../render/placement.ts";
import type { Answer } from "../answers/outlinesAt.ts";
import type { Head } from "../subject/findHeads.ts";
import type { Piece } from "./pieceAtPlace.ts";

/** What fills an area. */
type Ask = (area: Area) => Promise<readonly Answer[]>;

/** Each answer takes time. */
const mostHeads = 6;
/** Heads whose outline leaves out no more than this of them are whole. */
const leastMissing = 0.02;

// All that follows is measured in lengths of a face, from its middle.

/** A head with its hair. */
const headRoom = { aside: 0.85, above: 1.15, below: 0.7 };
/** Hair is so near to this height above the middle, and no farther down. */
const hairReach = { above: 0.25, reach: 1.1, below: 0.4 };

/**
 * Outlines of people often end at their foreheads, and whoever looks for people takes what is
 * dark behind heads for hair. What both of them may mean is hair.
 */
export async function hairOf(
	heads: readonly Head[],
	picture: Size,
	seen: Float32Array,
	size: Size,
	things: readonly Piece[],
	ask: Ask,
): Promise<Piece[]> {
	const isKnown = (at: number) =>
		things.some(
			({ shares, verdict }) => verdict > 0 && (shares[at] as number) > 0.5,
		);
	const step = Math.sqrt(
		(picture.width * picture.height) / (size.width * size.height),
	);
	const open = heads
		.filter((head) => isKnown(middleOf(head, picture, size)))
		.map((head) => {
			const places = [...placesAround(head, picture, size)].filter(
				(at) => (seen[at] as number) > 0.5 && !isKnown(at),
			);
			const missing = places.length * (step / head.length) ** 2;
			return { head, places, missing };
		})
		.filter(({ missing }) => missing > leastMissing)
		.sort((a, b) => b.missing * b.head.length - a.missing * a.head.length);
	const hair: Piece[] = [];
	for (const { head, places } of open.slice(0, mostHeads)) {
		const answers = await ask(areaOf(head, picture));
		const shares = new Float32Array(seen.length);
		// Where all is dark, hair is half overlooked.
		for (const at of places)
			if (
				answers.some(({ mask }) => (mask.shares[at] as number) > possibleShare)
			)
				shares[at] = 1;
		hair.push({ shares, verdict: 1, isClear: true });
	}
	return hair;
}

function middleOf({ centre }: Head, picture: Size, size: Size): number {
	const x = Math.floor((centre.x / picture.width) * size.width);
	const y = Math.floor((centre.y / picture.height) * size.height);
	return y * size.width + x;
}

function areaOf({ centre, length }: Head, { width, height }: Size): Area {
	const inside = (value: number) => Math.min(1, Math.max(0, value));
	const left = inside((centre.x - headRoom.aside * length) / width);
	const top = inside((centre.y - headRoom.above * length) / height);
	return {
		left,
		top,
		width: inside((centre.x + headRoom.aside * length) / width) - left,
		height: inside((centre.y + headRoom.below * length) / height) - top,
	};
}

function* placesAround(
	{ centre, length, cos, sin }: Head,
	picture: Size,
	{ width, height }: Size,
) {
	for (let at = 0; at < width * height; at++) {
		const x = (((at % width) + 0.5) / width) * picture.width - centre.x;
		const y =
			((Math.floor(at / width) + 0.5) / height) * picture.height - centre.y;
		const aside = (x * cos + y * sin) / length;
		const below = (y * cos - x * sin) / length;
		if (
			below < hairReach.below &&
			Math.hypot(aside, below + hairReach.above) < hairReach.reach
		)
			yield at;
	}
}
