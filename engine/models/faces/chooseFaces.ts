import { centreOf, isIn, shared, sizeOf } from "../../mask/parts/areas.ts";
import type { Area } from "../../render/placement.ts";
import { isBeing } from "../answers/beings.ts";
import { type NamedThing, person } from "../answers/findThings.ts";
import type { FaceArea } from "./findFaces.ts";

export interface FacesToHide {
	/** The largest first. */
	faces: FaceArea[];
	/** Where people are whose faces weren't found. */
	faceless: Area[];
}

/** What looks like a face. */
export interface Sight {
	/** From the brows to the chin, in fractions of the picture. */
	area: Area;
	/** Of the line through the eyes, in radians. */
	angle: number;
	/** The sum of what the detector said from several distances. */
	certainty: number;
	/** How sure the mesh is, which takes profiles for none. */
	mesh: number;
}

/** Where nobody is seen, clouds, trees and plates look like faces, too. */
const alone = { certainty: 1.5, mesh: 0.7 };
/** Where somebody's head should be. */
const onHead = 1.2;
/** In a group, all faces are about as large. */
const inGroup = { certainty: 0.6, mesh: 0.9, size: 1.5 };
/** The middle of a face lies so far below the top of somebody, in heights of the face … */
const belowTop = { least: 0.1, most: 1.6, mostInDoubt: 1.45 };
/** … whose width it has so much of. */
const widthShare = { least: 0.1, most: 0.8 };
/** Whoever is more doubtful may be a coat or a shadow. */
const surelySomebody = 0.5;
/** Between two people cheek to cheek there seems to be a third one, made of both. */
const mostShared = 0.35;

/** Which of all that looks like a face is one, by where people and animals are. */
export function chooseFaces(
	sights: readonly Sight[],
	things: readonly NamedThing[],
): FacesToHide {
	const people = things.filter(({ kind }) => kind === person);
	const animals = things.filter(
		(thing) => isBeing(thing) && thing.kind !== person,
	);
	const faces: Sight[] = [];
	const take = (isFace: (sight: Sight) => boolean) => {
		for (const sight of sights.toSorted((a, b) => sureness(b) - sureness(a)))
			if (!isTaken(sight, faces) && isFace(sight)) faces.push(sight);
	};
	const isOnHead = (sight: Sight) =>
		people.some(({ area }) => isHeadOf(sight, area));
	const isAnimal = ({ area }: Sight) =>
		animals.some((animal) => isIn(animal.area, centreOf(area)));

	take((sight) =>
		isOnHead(sight)
			? sight.certainty > onHead
			: sight.certainty > alone.certainty &&
				sight.mesh > alone.mesh &&
				!isAnimal(sight),
	);
	take(
		(sight) =>
			sight.certainty > inGroup.certainty &&
			sight.mesh > inGroup.mesh &&
			!isAnimal(sight) &&
			faces.some(({ area }) => {
				const ratio = area.height / sight.area.height;
				return Math.max(ratio, 1 / ratio) < inGroup.size;
			}),
	);
	const faceless = () =>
		people.filter(({ area }) => !faces.some((face) => isHeadOf(face, area)));
	// Whoever is there has a head: what looks most like a face is it.
	for (const { area } of faceless()) {
		let isFound = false;
		take((sight) => {
			if (isFound || !isHeadOf(sight, area, belowTop.mostInDoubt)) return false;
			isFound = true;
			return true;
		});
	}
	return {
		faces: faces.map(whole).sort((a, b) => b.height - a.height),
		faceless: faceless().flatMap(({ likelihood, area }) =>
			likelihood > surelySomebody ? area : [],
		),
	};
}

const sureness = ({ certainty, mesh }: Sight) => certainty + mesh;

const isTaken = ({ area }: Sight, faces: readonly Sight[]) =>
	faces.reduce((sum, face) => sum + shared(area, face.area), 0) >
	mostShared * sizeOf(area);

function isHeadOf(
	{ area }: Sight,
	somebody: Area,
	mostBelow = belowTop.most,
): boolean {
	const { x, y } = centreOf(area);
	const below = (y - somebody.top) / area.height;
	const share = area.width / somebody.width;
	return (
		x > somebody.left &&
		x < somebody.left + somebody.width &&
		below > belowTop.least &&
		below < mostBelow &&
		share > widthShare.least &&
		share < widthShare.most
	);
}

/** With its forehead, chin and ears. */
function whole({ area, angle }: Sight): FaceArea {
	const tilt = 0.15 * Math.abs(Math.sin(angle));
	const { x, y } = centreOf(area);
	const [width, height] = [
		area.width * (1.1 + tilt),
		area.height * (1.3 - tilt),
	];
	return { x: x - width / 2, y: y - height / 2, width, height };
}
