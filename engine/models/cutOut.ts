import { clearSubject } from "../mask/clearSubject.ts";
import { edgeWidth } from "../mask/edgeWidth.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { showsFace } from "./faces/findFaces.ts";
import { findPeople } from "./findPeople.ts";
import { joinLooks } from "./joinLooks.ts";
import { lookCloser, lookForSubject } from "./lookForSubject.ts";
import type { Picture } from "./modelPicture.ts";
import type { Models, OnLoading } from "./models.ts";
import { withHeads } from "./withHeads.ts";
import { agreement, areSubject, sum, withPeople } from "./withPeople.ts";

/** A subject takes up at least so much of its picture. */
const leastShare = 0.002;
/** So far its edge may lie from the real one, in the model's pixels: farther away are only others. */
const doubt = 2;
/**
 * So much two masks have to share of all that either covers: the first look and whoever knows people,
 * for no second look, and each look and what is cut out, for no doubt.
 */
const leastAgreement = { atOnce: 0.95, ofLooks: 0.86 };
/** Where the model doesn't know how far the subject goes, its edge is broader than this. */
const broadestEdge = 4.1;

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function subjectOf(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const found = await findSubject(picture, models, onLoading);
	const subject = found && (await wholeSubject(picture, found, models));
	return subject && refineMask(picture, subject, doubt);
}

const wholeSubject = async (
	picture: ImageBitmap,
	found: RoughMask,
	models: Models,
) => clearSubject(await withHeads(picture, found, models));

export interface CutOut extends MaskPicture {
	/** Parts of the subject may be missing, or some of it may belong to what is behind. */
	isInDoubt: boolean;
}

/** The same to be seen alone, where every fault shows: it takes a second look. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<CutOut | undefined> {
	const first = await lookAround(picture, models, onLoading);
	let found = subjectIn(first);
	if (!found) return undefined;
	const { seen, people, showsFace } = first;
	let looks = [seen];
	if (agreement(seen, people) < leastAgreement.atOnce) {
		const closer = await lookCloser(picture, seen, found, models);
		const afar = { ...closer, shares: stretch(seen.shares, seen, closer) };
		looks = [afar, closer];
		found = withPeople(joinLooks(afar, closer), people, showsFace);
	}
	const subject = await wholeSubject(picture, found, models);
	if (!subject) return undefined;
	const shares = stretch(found.shares, found, seen);
	const isInDoubt =
		edgeWidth({ ...seen, shares }) > broadestEdge ||
		looks.some((look) => agreement(look, subject) < leastAgreement.ofLooks);
	return { ...refineMask(picture, subject, doubt), isInDoubt };
}

/** The same as the models see it at a glance. */
export async function findSubject(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<RoughMask | undefined> {
	return subjectIn(await lookAround(picture, models, onLoading));
}

interface Glance {
	/** What stands out, whatever it is. */
	seen: RoughMask;
	people: RoughMask;
	showsFace: boolean;
}

async function lookAround(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<Glance> {
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxSubject", "onnxSelfieSegmenter", "onnxBlazeFace"],
		onLoading,
	);
	return {
		seen: await lookForSubject(picture, models),
		people: await findPeople(picture, models),
		showsFace: await showsFace(picture, models),
	};
}

function subjectIn({ seen, people, showsFace }: Glance): RoughMask | undefined {
	const subject = withPeople(seen, people, showsFace);
	const { shares } = subject;
	return sum(shares) < leastShare * shares.length ? undefined : subject;
}

/** Whether a film's subject can be followed by looking for people alone, which is quicker. */
export async function isAboutPeople(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<boolean> {
	const subject = await findSubject(picture, models, onLoading);
	return !subject || areSubject(await findPeople(picture, models), subject);
}
