import { clearSubject } from "../mask/clearSubject.ts";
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
/** So much two masks have to share of all that either covers, or what is cut out is in doubt. */
const leastAgreement = { ofAll: 0.915, ofTwo: 0.95 };

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function subjectOf(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const found = await findSubject(picture, models, onLoading);
	const subject =
		found && clearSubject(await withHeads(picture, found, models));
	return subject && refineMask(picture, subject, doubt);
}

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
	const found = subjectIn(first);
	if (!found) return undefined;
	const closer = await lookCloser(picture, first.seen, found, models);
	const afar = stretch(first.seen.shares, first.seen, closer);
	const seen = joinLooks({ ...closer, shares: afar }, closer);
	const both = withPeople(seen, first.people, first.showsFace);
	const subject = clearSubject(await withHeads(picture, both, models));
	if (!subject) return undefined;
	const people = stretch(first.people.shares, first.people, closer);
	const isInDoubt = !isAgreedOn(subject, [afar, closer.shares], people);
	return { ...refineMask(picture, subject, doubt), isInDoubt };
}

/** Each look has shown just this; or one was wrong, and the other one and whoever knows people are sure. */
function isAgreedOn(
	{ shares }: RoughMask,
	looks: readonly Float32Array[],
	people: Float32Array,
): boolean {
	const agreements = looks.map((look) => agreement(look, shares));
	return (
		Math.min(...agreements) > leastAgreement.ofAll ||
		Math.min(Math.max(...agreements), agreement(people, shares)) >
			leastAgreement.ofTwo
	);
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
