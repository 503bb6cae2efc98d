import { colorOdds } from "../../mask/colorOdds.ts";
import { type Colors, readColors } from "../../mask/colors.ts";
import { partsOf } from "../../mask/parts/partsOf.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import type { Head } from "../subject/findHeads.ts";
import type { Piece } from "./pieceAtPlace.ts";

/** Colours that are so much rarer in the subject than around it (as a logarithm) are those of the wall … */
const rareOdds = 1;
/** … also where somebody's outline has taken in the wall beside them, if they are so rare, and no shade of black or grey. */
const distinctOdds = 1.2;
const leastColor = 0.12;
/** Beside such a place also rather rare ones, and rarer ones where an outline has taken in the wall. */
const besideOdds = { open: 0.5, outlined: 0.8 };
const farthestRings = 60;
/** So near to a wall, in pixels, lies what hangs on it. */
const postersRings = 4;
/** What less of is outlined may have people in it whom nobody has outlined. */
const leastOutlined = 0.9;
/** An outline covers what is likelier than that. */
const leastCovered = 0.5;
/** So far around a gap lie those between whom it is, and each of them has so much of its edge. */
const besidePixels = 6;
const leastOfEdge = 0.15;
/** Smaller gaps, by the picture, are buttons and jewels. */
const leastGap = 0.0004;
/** Hair is so near to a face, in its lengths, and its outline often leaves that out. */
const hairReach = 1;
const hairAbove = 0.2;

/**
 * Takes out what is seen of a wall between people who stand arm in arm: it has colours that are seen
 * around them rather than on them, and nobody's outline covers it, or one that went too far.
 */
export function withoutWallBetween<Mask extends RoughMask>(
	picture: Picture,
	subject: Mask,
	size: Size,
	things: readonly Piece[],
	heads: readonly Head[],
): Mask {
	const seen = stretch(subject.shares, subject, size);
	const outlines = things.filter(({ verdict }) => verdict > 0);
	const isOutlined = seen.map((_, at) =>
		Number(
			outlines.some(({ shares }) => (shares[at] as number) > leastCovered),
		),
	);
	let [all, outlined] = [0, 0];
	for (const [at, share] of seen.entries()) {
		if (share < 0.5) continue;
		all++;
		outlined += isOutlined[at] as number;
	}
	if (outlined < leastOutlined * all) return subject;
	const colors = readColors(picture, size);
	const odds = colorOdds(colors, seen);
	const isHair = hairPlaces(heads, picture, size);
	const isRare = (at: number, least: number) =>
		(odds[at] as number) < -least && (seen[at] as number) > 0.5;
	const mayBeWall = seen.map((_, at) =>
		Number(
			!isHair[at] &&
				(isOutlined[at]
					? isRare(at, distinctOdds) && isColorful(colors, at)
					: isRare(at, rareOdds)),
		),
	);
	const gone = new Float32Array(seen.length);
	for (const { places } of partsOf({ ...size, shares: mayBeWall }))
		if (
			places.length > leastGap * seen.length &&
			liesBetween(places, outlines, size)
		)
			for (const at of places) gone[at] = 1;
	if (!gone.includes(1)) return subject;
	const grow = (rings: number, isWall: (at: number) => boolean) => {
		let edge = [...gone.keys()].filter((at) => gone[at]);
		for (let ring = 0; ring < rings && edge.length; ring++)
			edge = ringAround(edge, size.width, ring, (to) => {
				if (gone[to] !== 0 || isHair[to] || !isWall(to)) return false;
				gone[to] = 1;
				return true;
			});
	};
	grow(farthestRings, (at) =>
		isRare(at, isOutlined[at] ? besideOdds.outlined : besideOdds.open),
	);
	grow(postersRings, (at) => !isOutlined[at]);
	const away = stretch(gone, size, subject);
	const shares = subject.shares.map(
		(share, at) => share * (1 - (away[at] as number)),
	);
	return { ...subject, shares };
}

/** Whether a gap has different people on its sides: a shirt may have the colour of the wall, too. */
function liesBetween(
	gap: readonly number[],
	outlines: readonly Piece[],
	{ width }: Size,
): boolean {
	const reached = new Set(gap);
	let edge = [...gap];
	for (let ring = 0; ring < besidePixels; ring++)
		edge = ringAround(edge, width, ring, (to) => {
			if (reached.has(to)) return false;
			reached.add(to);
			return true;
		});
	const beside = outlines.map(() => 0);
	for (const at of edge) {
		let [nearest, surest] = [-1, 0.5];
		for (const [number, { shares }] of outlines.entries()) {
			const share = shares[at] ?? 0;
			if (share > surest) [nearest, surest] = [number, share];
		}
		if (nearest >= 0) (beside[nearest] as number)++;
	}
	const ends = beside.filter((count) => count > leastOfEdge * edge.length);
	return ends.length > 1;
}

function isColorful({ red, green, blue }: Colors, at: number): boolean {
	const color = [red[at], green[at], blue[at]] as number[];
	return Math.max(...color) - Math.min(...color) > leastColor;
}

function hairPlaces(
	heads: readonly Head[],
	picture: Size,
	{ width, height }: Size,
): Uint8Array {
	const places = new Uint8Array(width * height);
	const scale = picture.width / width;
	for (const { centre, length, cos, sin } of heads) {
		const x = (centre.x + sin * hairAbove * length) / scale;
		const y = (centre.y - cos * hairAbove * length) / scale;
		const reach = (hairReach * length) / scale;
		for (const at of places.keys())
			if (
				Math.hypot((at % width) + 0.5 - x, Math.floor(at / width) + 0.5 - y) <
				reach
			)
				places[at] = 1;
	}
	return places;
}
