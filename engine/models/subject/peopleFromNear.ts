import { boundsOf } from "../../mask/parts/boundsOf.ts";
import { shareOf, sureness } from "../../mask/parts/sureness.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";
import { lookForPeople } from "../answers/findPeople.ts";
import type { Models } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { type Head, headsIn } from "./findHeads.ts";
import { withHeads } from "./withHeads.ts";

/** How fine the answer is. */
const longestSide = 512;
/** Room around the subject, by its longer side. */
const roomShare = 0.08;
/** Each look sees so much of the width that the one before saw … */
const nearer = 0.72;
/** … down to head and shoulders, in lengths of a face, and to this part of the subject. */
const nearest = { faces: 4, share: 0.3 };
/** Two neighbouring looks share at least this part of what they see. */
const overlap = 0.5;
/** No look is surer than this, for and against. */
const mostSureness = 5;
/** What is denied counts less: from nearby, trousers are nobody's … */
const denial = 0.6;
/** … and even less where less of anybody is seen than that, when a jacket can't be told from a wall. */
const leastSeen = 0.1;

/**
 * Where people are, as many looks from several distances tell together: from afar, posters and
 * cushions between people are taken for them; from nearby, a back or a skirt for nobody's.
 */
export async function peopleFromNear(
	picture: Picture,
	subject: RoughMask,
	models: Models,
): Promise<RoughMask | undefined> {
	const around = areaOf(subject, picture);
	if (!around) return undefined;
	const size = drawnSize(picture, longestSide);
	const sum = new Float32Array(size.width * size.height);
	const heads = await headsIn(picture, models);
	const distances = distancesFor(around, heads);
	for (const side of distances) {
		const looks = new Looks(size);
		for (const x of centresOf(around.left, around.width, side))
			for (const y of centresOf(around.top, around.height, side)) {
				const centre = { x, y };
				const view = { centre, width: side, height: side };
				looks.add(
					await lookForPeople(picture, models, view),
					((x - side / 2) / picture.width) * size.width,
					((y - side / 2) / picture.height) * size.height,
					(side / picture.width) * size.width,
				);
			}
		looks.addTo(sum);
	}
	const shares = sum.map((all) => shareOf(all / distances.length));
	return withHeads(picture, { ...size, shares }, models);
}

/** The part of the picture that holds the subject. */
function areaOf(subject: RoughMask, { width, height }: Size) {
	const bounds = boundsOf(subject);
	if (!bounds) return undefined;
	const [across, down] = [width / subject.width, height / subject.height];
	const room =
		roomShare * Math.max(bounds.width * across, bounds.height * down);
	const left = Math.max(0, bounds.left * across - room);
	const top = Math.max(0, bounds.top * down - room);
	const right = (bounds.left + bounds.width) * across + room;
	const bottom = (bounds.top + bounds.height) * down + room;
	return {
		left,
		top,
		width: Math.min(width, right) - left,
		height: Math.min(height, bottom) - top,
	};
}

/** How wide the looks are, in pixels of the picture. */
function distancesFor(around: Size, heads: readonly Head[]): number[] {
	const whole = Math.max(around.width, around.height);
	const lengths = heads.map(({ length }) => length).sort((a, b) => a - b);
	const middle = lengths[lengths.length >> 1] ?? 0;
	const least = Math.max(nearest.share * whole, nearest.faces * middle);
	const distances = [whole];
	for (let side = whole * nearer; side > least; side *= nearer)
		distances.push(side);
	return distances;
}

/** The middles of all looks that it takes along one side. */
function centresOf(from: number, length: number, side: number): number[] {
	const way = length - side;
	if (way <= 0) return [from + length / 2];
	const steps = Math.ceil(way / (side * (1 - overlap)));
	return Array.from(
		{ length: steps + 1 },
		(_, at) => from + side / 2 + (at / steps) * way,
	);
}

/** What all looks from one distance say: each knows most about its middle. */
class Looks {
	readonly #said: Float32Array;
	readonly #weights: Float32Array;

	constructor(private readonly size: Size) {
		this.#said = new Float32Array(size.width * size.height);
		this.#weights = new Float32Array(size.width * size.height);
	}

	add(seen: RoughMask, left: number, top: number, side: number): void {
		const { width, height } = this.size;
		const people = seen.shares.reduce((all, share) => all + share, 0);
		const trust =
			denial * Math.min(1, people / (leastSeen * seen.shares.length));
		const length = Math.max(1, Math.round(side));
		const shares = stretch(seen.shares, seen, {
			width: length,
			height: length,
		});
		const [fromX, fromY] = [Math.round(left), Math.round(top)];
		for (let y = Math.max(0, -fromY); y < length && fromY + y < height; y++)
			for (let x = Math.max(0, -fromX); x < length && fromX + x < width; x++) {
				const sure = sureness(shares[y * length + x] as number);
				const said = Math.min(mostSureness, Math.max(-mostSureness, sure));
				const inside =
					(Math.min(x, length - x) + 1) * (Math.min(y, length - y) + 1);
				const at = (fromY + y) * width + fromX + x;
				(this.#said[at] as number) += inside * (said < 0 ? trust * said : said);
				(this.#weights[at] as number) += inside;
			}
	}

	/** Where nobody has looked, nobody is. */
	addTo(sum: Float32Array): void {
		for (const [at, weight] of this.#weights.entries())
			(sum[at] as number) += weight
				? (this.#said[at] as number) / weight
				: -mostSureness;
	}
}
