import { readColors } from "../../mask/colors.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import { agreement } from "../../mask/parts/agreement.ts";
import { clearSubject } from "../../mask/parts/clearSubject.ts";
import { edgeWidth } from "../../mask/parts/edgeWidth.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import { stretch } from "../../mask/stretch.ts";
import { lookCloser } from "../answers/findForeground.ts";
import type { Models, OnLoading } from "../models.ts";
import { drawnSize } from "../pictures/drawnSize.ts";
import { headsIn } from "../subject/findHeads.ts";
import { glanceAt, subjectIn } from "../subject/findSubject.ts";
import { peopleFromNear } from "../subject/peopleFromNear.ts";
import { withHeads } from "../subject/withHeads.ts";
import { withPeople } from "../subject/withPeople.ts";
import { joinLooks } from "./joinLooks.ts";
import { looksWrong } from "./looksWrong.ts";
import { outlinedSubject } from "./outlinedSubject.ts";

/** So much who looks for anything and who looks for people have to agree on for no second look. */
const leastAgreed = 0.955;
/** So far the edge may lie from the real one, in the mask's pixels: at once, and after a closer look. */
const edgeDoubtPixels = { atOnce: 2, closer: 1 };
/** With so much of a subject outlined there is no doubt, whatever else is seen; many looks at people know more. */
const leastKnown = { things: 0.93, people: 0.8 };
/** Where a group is seen, people are at least so much of the subject, and it so much of them. */
const leastPeople = 0.7;
/** So much each look has to share with what is cut out, of all that either covers. */
const leastAgreement = 0.86;
/** Where the model doesn't know how far the subject goes, its edge is broader than this. */
const broadestEdge = 4.1;
/** So finely is looked for faults. */
const checkedSide = 256;

export interface CutOut extends MaskPicture {
	/** Nobody knows how far the subject goes: only for who can mend it. */
	isUnknown: boolean;
	/** Parts of the subject may be missing, or some of it may belong to what is behind. */
	isInDoubt: boolean;
}

/** What a picture is about, to be seen alone, where every fault shows: it takes a second look. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<CutOut | undefined> {
	const first = await glanceAt(picture, models, onLoading);
	const atOnce = subjectIn(first);
	if (!atOnce) return undefined;
	const { seen, people, showsFace } = first;
	if (agreement(seen, people) >= leastAgreed) {
		const subject = clearSubject(await withHeads(picture, atOnce, models));
		if (subject)
			return {
				...refineMask(picture, subject, edgeDoubtPixels.atOnce),
				isUnknown: false,
				isInDoubt: false,
			};
	}
	const closer = await lookCloser(picture, seen, atOnce, models);
	const afar = { ...closer, shares: stretch(seen.shares, seen, closer) };
	const joined = joinLooks(afar, closer);
	const isGroup = showsFace && (await headsIn(picture, models)).length > 1;
	const near = isGroup
		? await peopleFromNear(picture, atOnce, models)
		: undefined;
	const found = near
		? withPeople(joined, near, showsFace)
		: await withHeads(picture, withPeople(joined, people, showsFace), models);
	const outlined = await outlinedSubject(
		picture,
		found,
		near,
		seen,
		models,
		onLoading,
	);
	const subject = clearSubject(outlined) ?? clearSubject(found);
	if (!subject) return undefined;
	const shares = stretch(found.shares, found, seen);
	const isVague =
		edgeWidth({ ...seen, shares }) > broadestEdge ||
		[afar, closer].some((look) => agreement(look, subject) < leastAgreement);
	const isUnknown = near
		? (isVague && outlined.known < leastKnown.people) ||
			agreement(near, subject) < leastPeople
		: isVague && outlined.known < leastKnown.things;
	const isInDoubt =
		isUnknown ||
		looksWrong(
			subject,
			{ afar, closer, people: showsFace ? people : undefined, near },
			readColors(picture, drawnSize(picture, checkedSide)),
		);
	return {
		...refineMask(picture, subject, edgeDoubtPixels.closer),
		isUnknown,
		isInDoubt,
	};
}
