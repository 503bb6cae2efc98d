import type { RoughMask } from "../../mask/roughMask.ts";
import type { Area as Part, Size } from "../../render/placement.ts";
import type { DetectedFace } from "../answers/detectedFace.ts";
import { type NamedThing, person } from "../answers/findThings.ts";
import type { Area } from "../pictures/modelPicture.ts";

/** Whoever is more doubtful may be a coat or a shadow. */
const leastLikelihood = 0.45;
/** Of people who fill less of the picture's height nobody knows the head from behind. */
const leastHeight = 0.2;
/** So far below somebody's top, in its heights, the middle of a face lies at most. */
const lowestFaceHeights = 1.3;
/** How large a head is, in heights of a whole body, and of one of which the picture shows a part. */
const sizes = { whole: [0.09, 0.2], cut: [0.1, 0.7] } as const;
/** Bodies are so much wider than heads, unless the picture's side cuts them. */
const widthInHeads = 1.4;
/** Whoever is less high than this, in their widths, sits, or is hidden from the waist down. */
const wholeSlimness = 1.8;
/** Whoever is higher than this holds their arms close, with nothing above their head. */
const uprightSlimness = 2;
/** The head of somebody upright, in their heights, with some room. */
const headOfUpright = 0.16;
/** Anything that looks like a face tells more than this. */
const guessedCertainty = 0.01;
/** Somebody upright is up close from this share of the picture's height on. */
const closeHeight = 0.35;

/** Somebody whose face can't be told from afar, in pixels of the picture. */
interface FacelessPerson {
	area: Part;
	/** How large their head may be. */
	head: readonly [least: number, most: number];
	isCutAside: boolean;
	isUprightClose: boolean;
}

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
		if (!isClose) return [];
		const area = {
			left: part.left * width,
			top: part.top * height,
			width: part.width * width,
			height: part.height * height,
		};
		const isCutAside = part.left < 0.02 || part.left + part.width > 0.98;
		const slimness = area.height / area.width;
		const isWhole = part.top + part.height < 0.97 && slimness > wholeSlimness;
		const [least, most] = isWhole ? sizes.whole : sizes.cut;
		const widest = isCutAside
			? Number.POSITIVE_INFINITY
			: area.width / widthInHeads;
		const somebody: FacelessPerson = {
			area,
			head: [least * area.height, Math.min(most * area.height, widest)],
			isCutAside,
			isUprightClose:
				slimness > uprightSlimness && !isCutAside && part.height > closeHeight,
		};
		const isKnown = faces.some(
			({ centre: { x, y }, width }) =>
				x > area.left &&
				x < area.left + area.width &&
				y > area.top - width / 2 &&
				y < area.top + Math.max(lowestFaceHeights * width, area.height / 3),
		);
		return isKnown ? [] : somebody;
	});
}

/** Where the face of somebody may be seen from up close. */
export function upperPartOf({ area }: FacelessPerson): Area {
	const { left, top, width, height } = area;
	const side = 1.1 * Math.max(width, 0.45 * height);
	const centre = { x: left + width / 2, y: top + 0.4 * side };
	return { centre, width: side, height: side };
}

export function isHeadOf(
	{ centre, width }: DetectedFace,
	{ area, head: [least, most] }: FacelessPerson,
): boolean {
	const x = (centre.x - area.left) / area.width;
	const y = (centre.y - area.top) / width;
	return (
		x > 0 &&
		x < 1 &&
		y > 0 &&
		y < lowestFaceHeights &&
		width > least &&
		width < most
	);
}

/** The head of somebody upright is at their top, in the middle of what `people` shows there. */
export function topOf(
	somebody: FacelessPerson,
	people: RoughMask,
): DetectedFace {
	const { left, top, width, height } = somebody.area;
	const size = headOfUpright * height;
	const part = upperPartOf(somebody);
	const dot = part.width / people.width;
	const [fromX, fromY] = [
		part.centre.x - part.width / 2,
		part.centre.y - part.height / 2,
	];
	let [sum, count] = [0, 0];
	for (let y = 0; y < people.height; y++) {
		const below = fromY + (y + 0.5) * dot - top;
		if (below < 0 || below > size) continue;
		for (let x = 0; x < people.width; x++) {
			const across = fromX + (x + 0.5) * dot;
			if (across < left || across > left + width) continue;
			const share = people.shares[y * people.width + x] as number;
			if (share < 0.5) continue;
			sum += across;
			count++;
		}
	}
	// In the dark nobody is seen.
	const isSeen = count * dot * dot > (size * size) / 4;
	const x = isSeen ? sum / count : left + width / 2;
	return {
		centre: { x, y: top + size / 2 },
		width: size,
		height: size,
		angle: 0,
		certainty: guessedCertainty,
	};
}
