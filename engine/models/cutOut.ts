import { clearSubject } from "../mask/clearSubject.ts";
import { edgeWidth } from "../mask/edgeWidth.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { refineMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { lookAround, subjectIn } from "./findSubject.ts";
import { joinLooks } from "./joinLooks.ts";
import { lookCloser } from "./lookForSubject.ts";
import type { Models, OnLoading } from "./models.ts";
import { outlineThings } from "./outlineThings.ts";
import { withHeads } from "./withHeads.ts";
import { agreement, withPeople } from "./withPeople.ts";

/** So much who looks for anything and who looks for people have to agree on for no second look. */
const leastAgreed = 0.955;
/** So far the edge may lie from the real one, in the mask's pixels: at once, and after a closer look. */
const doubt = { atOnce: 2, closer: 1 };
/** With so much of a subject outlined there is no doubt, whatever else is seen. */
const leastKnown = 0.93;
/** So much each look has to share with what is cut out, of all that either covers. */
const leastAgreement = 0.86;
/** Where the model doesn't know how far the subject goes, its edge is broader than this. */
const broadestEdge = 4.1;

export interface CutOut extends MaskPicture {
	/** Parts of the subject may be missing, or some of it may belong to what is behind. */
	isInDoubt: boolean;
}

/** What a picture is about, to be seen alone, where every fault shows: it takes a second look. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<CutOut | undefined> {
	const first = await lookAround(picture, models, onLoading);
	const atOnce = subjectIn(first);
	if (!atOnce) return undefined;
	const { seen, people, showsFace } = first;
	if (agreement(seen, people) >= leastAgreed) {
		const subject = clearSubject(await withHeads(picture, atOnce, models));
		if (subject)
			return {
				...refineMask(picture, subject, doubt.atOnce),
				isInDoubt: false,
			};
	}
	const closer = await lookCloser(picture, seen, atOnce, models);
	const afar = { ...closer, shares: stretch(seen.shares, seen, closer) };
	const found = withPeople(joinLooks(afar, closer), people, showsFace);
	const whole = await withHeads(picture, found, models);
	const outlined = await outlineThings(
		picture,
		whole,
		found,
		seen,
		models,
		onLoading,
	);
	const subject = clearSubject(outlined) ?? clearSubject(whole);
	if (!subject) return undefined;
	const shares = stretch(found.shares, found, seen);
	const isInDoubt =
		outlined.known < leastKnown &&
		(edgeWidth({ ...seen, shares }) > broadestEdge ||
			[afar, closer].some((look) => agreement(look, subject) < leastAgreement));
	return { ...refineMask(picture, subject, doubt.closer), isInDoubt };
}
