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

/** So far an edge may lie from the real one, in the mask's pixels: once things are outlined, and before. */
const doubt = { outlined: 0.7, atOnce: 2 };
/**
 * So much two masks have to share of all that either covers: the first look and whoever knows people,
 * for no second look, and each look and what is cut out, for no doubt.
 */
const leastAgreement = { atOnce: 0.95, ofLooks: 0.86 };
/** Where the model doesn't know how far the subject goes, its edge is broader than this. */
const broadestEdge = 4.1;
/** With so much of a subject outlined there is no doubt, whatever the looks say. */
const leastKnown = 0.93;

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
	let found = subjectIn(first);
	if (!found) return undefined;
	const { seen, people, showsFace } = first;
	const isClear = agreement(seen, people) >= leastAgreement.atOnce;
	let looks = [seen];
	if (!isClear) {
		const closer = await lookCloser(picture, seen, found, models);
		const afar = { ...closer, shares: stretch(seen.shares, seen, closer) };
		looks = [afar, closer];
		found = withPeople(joinLooks(afar, closer), people, showsFace);
	}
	const whole = await withHeads(picture, found, models);
	const outlined = isClear
		? undefined
		: await outlineThings(picture, whole, models, onLoading);
	const subject = clearSubject(outlined ?? whole) ?? clearSubject(whole);
	if (!subject) return undefined;
	const shares = stretch(found.shares, found, seen);
	const isKnown = outlined && outlined.known > leastKnown;
	const isInDoubt =
		!isKnown &&
		(edgeWidth({ ...seen, shares }) > broadestEdge ||
			looks.some((look) => agreement(look, subject) < leastAgreement.ofLooks));
	const most = isClear ? doubt.atOnce : doubt.outlined;
	return { ...refineMask(picture, subject, most), isInDoubt };
}
