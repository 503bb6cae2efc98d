import type { RoughMask } from "../../mask/refineMask.ts";
import type { Area as Part, Size } from "../../render/placement.ts";
import { type NamedThing, person } from "../findThings.ts";
import type { Area } from "../modelPicture.ts";
import { type DetectedFace, overlap } from "./detectFaces.ts";

/** Somebody fills so much of the picture's height: whoever knows them will know them by any side. */
const leastHeight = 0.4;
const leastLikelihood = 0.48;
/** So far below somebody's top, in its heights, the middle of a face lies at most: surely, or maybe. */
const lowest = { face: 1.5, maybe: 1.1 };
/** A face from the side is one at first sight, but not to the mesh. */
const leastFromSide = 0.45;

// What follows is measured in heights of what is seen of somebody.

/** How large a head is at most: of a whole body, of one cut off below, and at the picture's side. */
const largest = { whole: 0.25, cutBelow: 0.45, cutAside: 0.7 };
const smallest = 0.11;
/** Of somebody in the dark, of whom the picture's side shows only a part. */
const usualAside = 0.35;

/** Heads are higher than wide, and a face that is followed stands for all of its head. */
const headShare = 0.8;
/** So far down from the top is nothing but a head, which is as wide there as anywhere. */
const crown = 0.14;
/** Bodies are so much wider than heads. */
const widthInHeads = 1.5;
/** More of a head may lie beyond the picture's side than is seen. */
const beyond = 1.3;

/** Somebody whose face can't be told, in pixels of the picture. */
export interface FacelessPerson {
	area: Part;
	likelihood: number;
	isCutAside: "left" | "right" | undefined;
	/** How wide their head may be. */
	most: number;
	least: number;
}

/** People up close whose faces aren't known: they look aside, away, or wear something. */
export function facelessPeople(
	things: readonly NamedThing[],
	faces: readonly DetectedFace[],
	{ width, height }: Size,
): FacelessPerson[] {
	return things.flatMap(({ kind, likelihood, area: part }) => {
		const isClose =
			kind === person &&
			likelihood > leastLikelihood &&
			part.height > leastHeight;
		const area = {
			left: part.left * width,
			top: part.top * height,
			width: part.width * width,
			height: part.height * height,
		};
		if (!isClose || faces.some((face) => isIn(area, face, lowest.face)))
			return [];
		const isCutAside =
			part.left < 0.02
				? "left"
				: part.left + part.width > 0.98
					? "right"
					: undefined;
		const isCutBelow = part.top + part.height > 0.97;
		const share = !isCutBelow
			? largest.whole
			: isCutAside
				? largest.cutAside
				: largest.cutBelow;
		const most = Math.min(
			share * area.height,
			isCutAside ? Number.POSITIVE_INFINITY : area.width / widthInHeads,
		);
		const least = smallest * area.height;
		return [{ area, likelihood, isCutAside, most, least }];
	});
}

/** Where the face of somebody may be seen from up close. */
export function upperPartOf({ area }: FacelessPerson): Area {
	const side =
		1.1 * Math.min(area.height, Math.max(area.width, area.height / 3));
	const centre = {
		x: area.left + area.width / 2,
		y: area.top + 0.45 * side,
	};
	return { centre, width: side, height: side };
}

/**
 * Somebody's head: `maybe` are what looked like a face, `people` is where people are, as far as
 * that can be told.
 */
export function headOf(
	somebody: FacelessPerson,
	maybe: readonly DetectedFace[],
	people: RoughMask,
	picture: Size,
): DetectedFace {
	const { area, likelihood, most, least, isCutAside } = somebody;
	const seen = topOf(somebody, people, picture);
	// The rest of a head at the picture's side lies beyond it.
	const isWhole = seen ? !seen.isCut : !isCutAside;
	const likely = seen
		? seen.width * (isWhole ? 1 : beyond)
		: isWhole
			? most
			: usualAside * area.height;
	const size = Math.max(least, Math.min(most, likely));
	const [profile] = maybe
		.filter(
			(face) =>
				face.certainty > leastFromSide &&
				face.width > least &&
				face.width < 1.2 * size &&
				isIn(area, face, lowest.maybe),
		)
		.sort((a, b) => b.certainty - a.certainty);
	if (profile) return { ...profile, isHead: true };
	const middle = seen?.x ?? area.left + area.width / 2;
	const x = isWhole
		? middle
		: isCutAside === "left"
			? area.left + area.width - size / 2
			: area.left + size / 2;
	return {
		centre: { x, y: area.top + size / headShare / 2 },
		width: size,
		height: size,
		angle: 0,
		certainty: likelihood,
		isHead: true,
	};
}

/** Those that are not hidden already. */
export const notAmong = (
	heads: readonly DetectedFace[],
	faces: readonly DetectedFace[],
) => heads.filter((head) => faces.every((face) => overlap(head, face) < 0.5));

/** How wide somebody is at their top, its middle, and whether the picture's side cuts it. */
function topOf(
	{ area, isCutAside }: FacelessPerson,
	{ shares, width, height }: RoughMask,
	picture: Size,
): { x: number; width: number; isCut: boolean } | undefined {
	const [across, down] = [picture.width / width, picture.height / height];
	const left = Math.max(0, Math.round(area.left / across));
	const right = Math.min(width, Math.round((area.left + area.width) / across));
	const top = Math.max(0, Math.round(area.top / down));
	const end = Math.min(height, top + (crown * area.height) / down);
	const side = isCutAside === "left" ? 0 : width - 1;
	let [widest, middles, rows, isCut] = [0, 0, 0, false];
	for (let y = top; y < end; y++) {
		let [count, sum] = [0, 0];
		for (let x = left; x < right; x++)
			if ((shares[y * width + x] as number) > 0.5) {
				count++;
				sum += x + 0.5;
				if (isCutAside && x === side) isCut = true;
			}
		if (!count) continue;
		rows++;
		middles += sum / count;
		widest = Math.max(widest, count);
	}
	// Somebody in the dark isn't seen.
	if (rows < (end - top) / 2) return undefined;
	return { x: (middles / rows) * across, width: widest * across, isCut };
}

function isIn(
	area: Part,
	{ centre, height }: DetectedFace,
	lowest: number,
): boolean {
	const x = (centre.x - area.left) / area.width;
	const y = (centre.y - area.top) / height;
	return x > 0 && x < 1 && y > 0 && y < lowest;
}
