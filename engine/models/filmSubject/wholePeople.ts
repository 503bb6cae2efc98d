import { placeAt, shared, sizeOf } from "../../mask/parts/areas.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area, Size } from "../../render/placement.ts";
import { lookForPeople } from "../answers/findPeople.ts";
import { type NamedThing, overlap, person } from "../answers/findThings.ts";
import type { Models } from "../models.ts";
import type { Picture, Area as View } from "../pictures/modelPicture.ts";

/** Somebody of whom so much is in a subject belongs to it as a whole, and stays with it. */
const leastCovered = 0.15;
/** Who is found with less certainty may be a shadow. */
const leastLikelihood = 0.4;
/** Of two people one is a part of the other when so much of them lies there. */
const mostInside = 0.85;
/** From picture to picture, somebody's area keeps so much of what both of them cover. */
const leastShared = 0.4;
/** Who isn't found for a moment is still there for so many pictures. */
const patiencePictures = 4;
/** Arms and feet reach so far out of somebody's area, by its width and height. */
const roomAround = { aside: 0.06, above: 0.03 };
/** How much it counts what is seen of somebody from up close. */
const closeLookWeight = 2;

// All that follows is measured in somebody's height.

/** A whole body with some room. */
const bodyView = 1.24;
/** Head and shoulders: a head is dark before trees, and too small to be seen from farther away. */
const headView = 0.45;
/** A head is so large, and its middle lies so far below the top. */
const headReach = 0.085;
const headBelow = 0.07;
/** Whoever is wider than that lies or sits: their head may be anywhere. */
const mostWidth = 0.8;
/** From picture to picture a head stays what it was: so much counts what was seen before. */
const headMemory = 0.6;

interface Body {
	area: Area;
	belongs: boolean;
	/** For so many pictures nobody was found there. */
	missed: number;
	/** What was seen of the head, row by row. */
	head?: Float32Array;
}

const headSide = 24;

/** Sees to it that the people in a film's subject are whole: their heads and legs are overlooked from afar. */
export class WholePeople {
	#known: Body[] = [];

	async complete(
		picture: Picture,
		subject: RoughMask,
		things: readonly NamedThing[],
		models: Models,
	): Promise<RoughMask> {
		this.#follow(things);
		const somebody = new Float32Array(subject.shares.length);
		for (const body of this.#known) {
			const seen = await lookAt(picture, body, subject, models);
			body.belongs ||= coveredOf(seen, subject) > leastCovered;
			if (!body.belongs) continue;
			for (const [at, share] of seen.entries())
				if (share > (somebody[at] as number)) somebody[at] = share;
		}
		return {
			...subject,
			shares: subject.shares.map((share, at) => {
				const likely = somebody[at] as number;
				return likely > 0.5
					? shareOf(sureness(share) + closeLookWeight * sureness(likely))
					: share;
			}),
		};
	}

	#follow(things: readonly NamedThing[]): void {
		const all = things.filter(
			({ kind, likelihood }) => kind === person && likelihood > leastLikelihood,
		);
		const people = all.filter(
			({ area }) =>
				!all.some(
					(other) =>
						sizeOf(other.area) > sizeOf(area) &&
						shared(other.area, area) > mostInside * sizeOf(area),
				),
		);
		const before = this.#known;
		const found = people.map(({ area }): Body => {
			const [same] = before
				.filter((body) => overlap(body.area, area) > leastShared)
				.sort((a, b) => overlap(b.area, area) - overlap(a.area, area));
			return { belongs: false, ...same, area, missed: 0 };
		});
		const lost = before.filter(
			({ area, missed }) =>
				missed < patiencePictures &&
				found.every((body) => overlap(body.area, area) <= leastShared),
		);
		this.#known = [
			...found,
			...lost.map((body) => ({ ...body, missed: body.missed + 1 })),
		];
	}
}

/** Where somebody is seen from up close, at the places of a mask. */
async function lookAt(
	picture: Picture,
	body: Body,
	mask: Size,
	models: Models,
): Promise<Float32Array> {
	const { width, height } = picture;
	const { area } = body;
	const [across, down] = [area.width * width, area.height * height];
	const middle = {
		x: (area.left + area.width / 2) * width,
		y: (area.top + area.height / 2) * height,
	};
	const side = bodyView * Math.max(across, down);
	const whole = { centre: middle, width: side, height: side };
	const seen = await lookForPeople(picture, models, whole);
	const shares = new Float32Array(mask.width * mask.height);
	const top = area.top * height;
	let [sum, count] = [0, 0];
	for (const at of shares.keys()) {
		const place = placeAt(at, mask);
		const [x, y] = [place.x * width, place.y * height];
		const outside = Math.max(
			(Math.abs(x - middle.x) - across / 2) / (roomAround.aside * across),
			(Math.abs(y - middle.y) - down / 2) / (roomAround.above * down),
		);
		if (outside >= 1) continue;
		const share =
			shareAt(seen, whole, x, y) * Math.min(1, 2 - 2 * Math.max(0, outside));
		shares[at] = share;
		// The head is above the shoulders.
		if (y < top + 0.25 * down && share > 0.5) {
			sum += x;
			count++;
		}
	}
	if (!count || across > mostWidth * down) return shares;
	const centre = { x: sum / count, y: top + headBelow * down };
	const near = headView * down;
	const close = {
		centre: { x: centre.x, y: top + (headView / 2 - 0.06) * down },
		width: near,
		height: near,
	};
	const closer = await lookForPeople(picture, models, close);
	const reach = headReach * down;
	const before = body.head;
	const head = new Float32Array(headSide ** 2).map((_, at) => {
		const x = ((at % headSide) + 0.5) / headSide - 0.5;
		const y = (Math.floor(at / headSide) + 0.5) / headSide - 0.5;
		const now = shareAt(
			closer,
			close,
			centre.x + 2 * reach * x,
			centre.y + 2 * reach * y,
		);
		return before ? now + headMemory * ((before[at] as number) - now) : now;
	});
	body.head = head;
	const headArea = { centre, width: 2 * reach, height: 2 * reach };
	for (const at of shares.keys()) {
		const place = placeAt(at, mask);
		const [x, y] = [place.x * width, place.y * height];
		if (Math.hypot(x - centre.x, y - centre.y) > reach) continue;
		const share = shareAt(
			{ width: headSide, height: headSide, shares: head },
			headArea,
			x,
			y,
		);
		shares[at] = Math.max(shares[at] as number, share);
	}
	return shares;
}

/** What was seen in a part of the picture at one of its places. */
function shareAt(
	{ width, height, shares }: RoughMask,
	{ centre, ...view }: View,
	x: number,
	y: number,
): number {
	const column = Math.floor(((x - centre.x) / view.width + 0.5) * width);
	const row = Math.floor(((y - centre.y) / view.height + 0.5) * height);
	const isInside = column >= 0 && column < width && row >= 0 && row < height;
	return isInside ? (shares[row * width + column] as number) : 0;
}

/** How much of somebody is in a subject. */
function coveredOf(somebody: Float32Array, { shares }: RoughMask): number {
	let [all, covered] = [0, 0];
	for (const [at, share] of somebody.entries()) {
		if (share < 0.5) continue;
		all++;
		covered += shares[at] as number;
	}
	return covered / Math.max(1, all);
}
