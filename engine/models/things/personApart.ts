import type { MaskPicture } from "../../mask/maskPicture.ts";
import {
	centreOf,
	grown,
	isIn,
	type Place,
	placeAt,
	shared,
	sizeOf,
} from "../../mask/parts/areas.ts";
import { ringAround } from "../../mask/parts/ringAround.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Area } from "../../render/placement.ts";
import { type NamedThing, person } from "../answers/findThings.ts";
import type { FaceArea } from "../faces/findFaces.ts";
import type { Models } from "../models.ts";
import type { KnownPicture } from "./knownPicture.ts";
import { outlinesOfThing } from "./wholeNamedThing.ts";

/** Outlines are good: so far, in their pixels, the real edge may be away. */
const edgeDoubtPixels = 1.5;
/** A face's middle lies no farther below the top of its body, in heights of the face. */
const faceBelowTop = 1.3;
/** How large the body of a face is that the model for things has overlooked, in sizes of the face. */
const bodyInFaces = { aside: 1.6, above: 0.4, below: 6 };
/** So far below the middle of a face there surely is a chest, in heights of the face. */
const chestBelow = 1.1;
/** Somebody whose area shares so much with a known body is that body. */
const sameBodyShare = 0.7;
/** Where people are as likely as this, somebody is. */
const leastLikely = 0.5;
/** Sleeves and legs that an outline leaves out reach so far from it, by the picture's longer side. */
const reachShare = 0.12;
/** … and from the area around that body, by its size. */
const roomAround = 0.1;
/** … where one of the model's answers half sees them, too. */
const leastPossible = 0.1;

/** Somebody in a group, and all others: no place belongs to both. */
export interface PersonApart {
	own: MaskPicture;
	others: MaskPicture;
}

/** Whose body is whose: that of the face at a place in the list, and those of everybody else. */
export async function personApart(
	known: KnownPicture,
	faces: readonly FaceArea[],
	whose: number,
	models: Models,
): Promise<PersonApart> {
	const bodies = await bodiesOf(known, faces, models);
	const [{ outline: size }] = bodies as [Body];
	const owners = withSleeves(ownersOf(bodies), bodies, known);
	const maskOf = (isMeant: (owner: number) => boolean): MaskPicture =>
		refineMask(
			known.picture,
			{
				...size,
				shares: Float32Array.from(owners, (owner) => Number(isMeant(owner))),
			},
			edgeDoubtPixels,
		);
	return {
		own: maskOf((owner) => owner === whose),
		others: maskOf((owner) => owner >= 0 && owner !== whose),
	};
}

interface Body {
	area: Area;
	outline: RoughMask;
	/** All that may be the outline. */
	seen: readonly RoughMask[];
}

/** The bodies of all whose face is known, in their order, and then of those who show none. */
async function bodiesOf(
	known: KnownPicture,
	faces: readonly FaceArea[],
	models: Models,
): Promise<Body[]> {
	const people = known.things.filter(({ kind }) => kind === person);
	const centres = faces.map(({ x, y, width, height }) => ({
		x: x + width / 2,
		y: y + height / 2,
	}));
	const areas = faces.map((face) => bodyAreaOf(face, people));
	const bodyIn = async (area: Area, own: readonly Place[]): Promise<Body> => {
		const others = centres.filter(
			(centre) => !own.includes(centre) && isIn(area, centre),
		);
		const somebody = { kind: person, likelihood: 1, area };
		const seen = await outlinesOfThing(somebody, known, own, models, others);
		return { area, outline: seen[0], seen };
	};
	const bodies: Body[] = [];
	for (const [at, face] of faces.entries()) {
		const centre = centres[at] as Place;
		const y = Math.min(0.99, centre.y + chestBelow * face.height);
		bodies.push(await bodyIn(areas[at] as Area, [centre, { x: centre.x, y }]));
	}
	const faceless = people.filter(({ area }) =>
		areas.every((body) => shared(area, body) < sameBodyShare * sizeOf(area)),
	);
	for (const { area } of faceless) bodies.push(await bodyIn(area, []));
	return bodies;
}

/** Where the body of a face is. */
function bodyAreaOf(
	{ x, y, width, height }: FaceArea,
	people: readonly NamedThing[],
): Area {
	const centre = { x: x + width / 2, y: y + height / 2 };
	const aside = ({ area }: NamedThing) =>
		Math.abs(centreOf(area).x - centre.x) / area.width;
	const [body] = people
		.filter(
			({ area }) =>
				isIn(area, centre) &&
				area.width > width &&
				centre.y - area.top < faceBelowTop * height,
		)
		.sort((one, other) => aside(one) - aside(other));
	if (body) return body.area;
	const left = Math.max(0, centre.x - bodyInFaces.aside * width);
	const top = Math.max(0, y - bodyInFaces.above * height);
	return {
		left,
		top,
		width: Math.min(1, centre.x + bodyInFaces.aside * width) - left,
		height: Math.min(1, y + bodyInFaces.below * height) - top,
	};
}

/** Whose each place is: that of the surest outline, or -1. */
function ownersOf(bodies: readonly Body[]): Int16Array {
	const [{ outline }] = bodies as [Body];
	return Int16Array.from(outline.shares, (_, at) => {
		let [owner, most] = [-1, 0.5];
		for (const [number, { outline }] of bodies.entries()) {
			const share = outline.shares[at] as number;
			if (share > most) [owner, most] = [number, share];
		}
		return owner;
	});
}

/** Gives everybody what is seen of people beside them, and belongs to nobody yet. */
function withSleeves(
	owners: Int16Array,
	bodies: readonly Body[],
	{ people, subject }: KnownPicture,
): Int16Array {
	const [{ outline: size }] = bodies as [Body];
	const { width, height } = size;
	const likely = stretch(people.shares, people, size);
	const standsOut = subject && stretch(subject.shares, subject, size);
	const areas = bodies.map(({ area }) => grown(area, roomAround));
	const isSomebody = (at: number) =>
		(likely[at] as number) > leastLikely &&
		(standsOut?.[at] ?? 1) > leastLikely;
	let edge = [...owners.keys()].filter((at) => (owners[at] as number) >= 0);
	const rings = reachShare * Math.max(width, height);
	for (let ring = 0; ring < rings && edge.length; ring++)
		edge = ringAround(edge, width, ring, (to, from) => {
			if (owners[to] !== -1 || !isSomebody(to)) return false;
			const owner = owners[from] as number;
			if (!isIn(areas[owner] as Area, placeAt(to, size))) return false;
			const { seen } = bodies[owner] as Body;
			if (!seen.some(({ shares }) => (shares[to] as number) > leastPossible))
				return false;
			owners[to] = owner;
			return true;
		});
	return owners;
}
