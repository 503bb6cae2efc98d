import { colorOdds } from "../../mask/colorOdds.ts";
import { readColors } from "../../mask/colors.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import type { Head } from "../subject/findHeads.ts";
import type { Piece } from "./pieceAtPlace.ts";

/** Colours that are so much rarer in the subject than around it (as a logarithm) are those of the wall … */
const rareOdds = 1;
/** … and beside such a place also rather rare ones, and rarer ones where an outline has taken in the wall. */
const besideOdds = { open: 0.5, outlined: 1.2 };
const farthestRings = 60;
/** So near to a wall, in pixels, lies what hangs on it. */
const postersRings = 4;
/** What less of is outlined may have people in it whom nobody has outlined. */
const leastOutlined = 0.9;
/** An outline covers what is likelier than that. */
const leastCovered = 0.5;
/** Smaller gaps, by the picture, are buttons and jewels. */
const leastGap = 0.0004;
/** Hair is so near to a face, in its lengths, and its outline often leaves that out. */
const hairReach = 1;
const hairAbove = 0.2;

/**
 * Takes out what is seen of a wall between people who stand arm in arm: nobody's outline covers it,
 * and it has colours that are seen around them rather than on them.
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
	const odds = colorOdds(readColors(picture, size), seen);
	const isHair = hairPlaces(heads, picture, size);
	const isGap = Array.from(
		odds,
		(telling, at) =>
			telling < -rareOdds &&
			(seen[at] as number) > 0.5 &&
			!isOutlined[at] &&
			!isHair[at],
	);
	const { partAt, sizes } = numberedParts(size.width, isGap);
	const gone = Float32Array.from(partAt, (part) =>
		Number((sizes[part] ?? 0) > leastGap * seen.length),
	);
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
	grow(farthestRings, (at) => {
		const { open, outlined } = besideOdds;
		const isRare = (odds[at] as number) < -(isOutlined[at] ? outlined : open);
		return isRare && (seen[at] as number) > 0.5;
	});
	grow(postersRings, (at) => !isOutlined[at]);
	const away = stretch(gone, size, subject);
	const shares = subject.shares.map(
		(share, at) => share * (1 - (away[at] as number)),
	);
	return { ...subject, shares };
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
