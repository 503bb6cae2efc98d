import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { lookForPeople } from "../answers/findPeople.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { type Head, headsIn } from "./findHeads.ts";

/** How much a closer look counts beside what was seen from afar: for a place, and against it. */
const closeLookWeight = { for: 1.5, against: 3 };

// All that follows is measured in lengths of a face.

/** Head and shoulders, seen from up close. */
const viewFaces = 4;
/** The middle of that lies below the face's. */
const viewBelow = 0.4;
/** So far from the middle of the view, whoever is seen counts in full, and from where on no longer. */
const bodyReach: Reach = { all: 1.2, none: 1.85 };
/** So far from the middle of a head, which is above its face's, what isn't part of it is behind it. */
const headReach: Reach = { all: 0.8, none: 1.3 };
const headAbove = 0.2;
/** Where the bodies of those begin who stand behind others, and how wide they are to each side. */
const [bodyBelow, bodyAside] = [0.7, 1.2];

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
): Promise<RoughMask> {
	const heads = await headsIn(picture, models);
	const somebody = new Float32Array(subject.shares.length);
	const nobody = new Float32Array(subject.shares.length);
	for (const each of heads) {
		const side = viewFaces * each.length;
		// The whole picture was seen from as near.
		if (side > Math.max(picture.width, picture.height)) continue;
		const seen = await lookForPeople(picture, models, {
			centre: viewCentre(each),
			width: side,
			height: side,
			angle: each.angle,
		});
		const others = heads.filter((other) => other !== each);
		for (const { at, x, y } of placesAround(each, picture, subject)) {
			const [aside, below] = from(each, x, y);
			const far = Math.max(Math.abs(aside), Math.abs(below - viewBelow));
			if (far >= bodyReach.none) continue;
			const column = Math.floor((aside / viewFaces + 0.5) * seen.width);
			const row = Math.floor(
				((below - viewBelow) / viewFaces + 0.5) * seen.height,
			);
			const isPerson = sureness(
				seen.shares[row * seen.width + column] as number,
			);
			if (isPerson > 0) {
				const likely = isPerson * within(bodyReach, far);
				somebody[at] = Math.max(somebody[at] as number, likely);
			} else if (!others.some((other) => isBody(other, x, y))) {
				const near = within(headReach, Math.hypot(aside, below + headAbove));
				const unlikely = isPerson * near;
				nobody[at] = Math.min(nobody[at] as number, unlikely);
			}
		}
	}
	const shares = subject.shares.map((share, at) => {
		const closer =
			closeLookWeight.for * (somebody[at] as number) ||
			closeLookWeight.against * (nobody[at] as number);
		return closer ? shareOf(sureness(share) + closer) : share;
	});
	return { ...subject, shares };
}

const viewCentre = ({ centre, length, cos, sin }: Head) => ({
	x: centre.x - sin * viewBelow * length,
	y: centre.y + cos * viewBelow * length,
});

/** The mask's places that a closer look may reach, and where they are in the picture. */
function* placesAround(
	head: Head,
	picture: Picture,
	{ width, height }: RoughMask,
) {
	const centre = viewCentre(head);
	const turned = Math.abs(head.cos) + Math.abs(head.sin);
	const reach = bodyReach.none * turned * head.length;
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
