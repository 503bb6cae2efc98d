import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { findPeople } from "./findPeople.ts";
import type { Picture } from "./modelPicture.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";

const side = 320;
/** A subject takes up at least so much of its picture. */
const leastShare = 0.002;

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const subject = await findSubject(picture, models, onLoading);
	return subject && refineMask(picture, subject);
}

/** The same as the models see it. */
export async function findSubject(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<RoughMask | undefined> {
	// Both are loaded together, so that their progress is one.
	const [model] = await models.open(
		["onnxSubject", "onnxSelfieSegmenter"],
		onLoading,
	);
	const { Tensor } = await loadRuntime();
	const whole = { width: side, height: side };
	const planes = colorPlanes(picture, whole, side);
	const { inputNames, outputNames } = model;
	const answers = await model.run({
		[inputNames[0] as string]: new Tensor("float32", planes, [
			...[1, 3, side, side],
		]),
	});
	const shares = answers[outputNames[0] as string]?.data as Float32Array;
	if (sum(shares) < leastShare * shares.length) return undefined;
	const subject = { ...whole, shares };
	return withPeople(subject, await findPeople(picture, models));
}

/** So much of what looks like people has to stand out for being believed. */
const leastAgreement = 0.75;
/** Where people are less likely than this, they may be furniture. */
const leastCertainty = 0.6;

/** The first model overlooks legs and arms at times; the other one knows that people have them. */
function withPeople(subject: RoughMask, people: RoughMask): RoughMask {
	const shares = stretch(people.shares, people, subject);
	if (shared(shares, subject.shares) < leastAgreement * sum(shares))
		return subject;
	for (const [at, share] of shares.entries())
		shares[at] = Math.max(subject.shares[at] as number, certain(share));
	return { ...subject, shares };
}

/** What is left of a likeness to people when furniture no longer counts. */
export const certain = (share: number) =>
	Math.max(0, (share - leastCertainty) / (1 - leastCertainty));

/** Whether a film's subject can be followed by looking for people alone, which is quicker. */
export async function isAboutPeople(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<boolean> {
	const subject = await findSubject(picture, models, onLoading);
	if (!subject) return true;
	const people = await findPeople(picture, models);
	const shares = stretch(people.shares, people, subject);
	const agreed = shared(shares, subject.shares);
	return (
		agreed > leastAgreement * sum(shares) &&
		agreed > leastAgreement * sum(subject.shares)
	);
}

const sum = (shares: Float32Array) =>
	shares.reduce((all, share) => all + share, 0);

const shared = (one: Float32Array, other: Float32Array) =>
	one.reduce((all, share, at) => all + Math.min(share, other[at] as number), 0);
