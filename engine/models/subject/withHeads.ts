import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { lookForPeople } from "../answers/findPeople.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { type Head, headsIn } from "./findHeads.ts";

/** How much closer looks count beside what was seen from afar. */
const closeLookWeight = 2.5;

// All that follows is measured in lengths of a face.

/**
 * Head and shoulders, and the head alone, seen from up close: how much is seen, how far its middle
 * lies below the face's, and how far from there whoever is seen counts in full, and from where on
 * no longer. From nearer, more is seen of what lies between two heads.
 */
const views: readonly View[] = [
	{ faces: 4, below: 0.4, reach: { all: 1.2, none: 1.85 } },
	{ faces: 3, below: 0.1, reach: { all: 0.9, none: 1.4 } },
];
/** So far from the middle of a head, which is above its face's, what isn't part of it is behind it. */
const headReach: Reach = { all: 0.8, none: 1.3 };
const headAbove = 0.2;
/** Where the bodies of those begin who stand behind others, and how wide they are to each side. */
const [bodyBelow, bodyAside] = [0.7, 1.2];

interface View {
	faces: number;
	below: number;
	reach: Reach;
}

interface Reach {
	all: number;
	none: number;
}

/**
 * Looks at each head again from up close: in groups, hair and whole faces were taken for what
 * is behind them, and what is behind them for hair.
 */
export async function withHeads(
	picture: Picture,
	subject: RoughMask,
	models: Models,
	/** One look has to do: there are many pictures. */
	isInFilm = false,
): Promise<RoughMask> {
	const heads = await headsIn(picture, models);
	const said = new Float32Array(subject.shares.length);
	const weights = new Float32Array(subject.shares.length);
	for (const each of heads)
		for (const { faces, below: viewBelow, reach } of views.slice(
			0,
			isInFilm ? 1 : 2,
		)) {
			const side = faces * each.length;
			// The whole picture was seen from as near.
			if (side > Math.max(picture.width, picture.height)) continue;
			const centre = {
				x: each.centre.x - each.sin * viewBelow * each.length,
				y: each.centre.y + each.cos * viewBelow * each.length,
			};
			const { angle } = each;
			const view = { centre, width: side, height: side, angle };
			const seen = await lookForPeople(picture, models, view);
			const others = heads.filter((other) => other !== each);
			const farthest = reach.none * each.length;
			for (const { at, x, y } of placesAround(
				{ ...each, centre },
				farthest,
				picture,
				subject,
			)) {
				const [aside, below] = from(each, x, y);
				const far = Math.max(Math.abs(aside), Math.abs(below - viewBelow));
				if (far >= reach.none) continue;
				const column = Math.floor((aside / faces + 0.5) * seen.width);
				const row = Math.floor(
					((below - viewBelow) / faces + 0.5) * seen.height,
				);
				const isPerson = sureness(
					seen.shares[row * seen.width + column] as number,
				);
				if (isPerson < 0 && others.some((other) => isBody(other, x, y)))
					continue;
				const near =
					isPerson > 0
						? within(reach, far)
						: within(headReach, Math.hypot(aside, below + headAbove));
				(said[at] as number) += near * isPerson;
				(weights[at] as number) += near;
			}
		}
	const shares = subject.shares.map((share, at) => {
		const weight = weights[at] as number;
		if (!weight) return share;
		const closer = (said[at] as number) / Math.max(1, weight);
		return shareOf(sureness(share) + closeLookWeight * closer);
	});
	return { ...subject, shares };
}

/** The mask's places that a closer look may reach, and where they are in the picture. */
function* placesAround(
	{ centre, cos, sin }: Head,
	farthest: number,
	picture: Picture,
	{ width, height }: RoughMask,
) {
	const reach = farthest * (Math.abs(cos) + Math.abs(sin));
	const [across, down] = [picture.width / width, picture.height / height];
	const right = Math.min(width, (centre.x + reach) / across);
	const bottom = Math.min(height, (centre.y + reach) / down);
	const left = Math.max(0, Math.floor((centre.x - reach) / across));
	const top = Math.max(0, Math.floor((centre.y - reach) / down));
	for (let row = top; row < bottom; row++)
		for (let column = left; column < right; column++)
			yield {
				at: row * width + column,
				x: (column + 0.5) * across,
				y: (row + 0.5) * down,
			};
}

/** Where a place is for somebody whose head may be turned. */
function from({ centre, length, cos, sin }: Head, x: number, y: number) {
	const [right, down] = [(x - centre.x) / length, (y - centre.y) / length];
	return [right * cos + down * sin, down * cos - right * sin] as const;
}

function isBody(head: Head, x: number, y: number): boolean {
	const [aside, below] = from(head, x, y);
	return below > bodyBelow && Math.abs(aside) < bodyAside;
}

/** From 1 to 0 on the way out. */
function within({ all, none }: Reach, far: number): number {
	const part = Math.min(1, Math.max(0, (none - far) / (none - all)));
	return part * part * (3 - 2 * part);
}
