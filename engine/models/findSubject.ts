import { clearSubject } from "../mask/clearSubject.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { showsFace } from "./faces/findFaces.ts";
import { findPeople } from "./findPeople.ts";
import { lookForSubject } from "./lookForSubject.ts";
import type { Picture } from "./modelPicture.ts";
import type { Models, OnLoading } from "./models.ts";
import { withHeads } from "./withHeads.ts";
import { areSubject, sum, withPeople } from "./withPeople.ts";

/** A subject takes up at least so much of its picture. */
const leastShare = 0.002;
/** So far its edge may lie from the real one, in the model's pixels: farther away are only others. */
const doubt = 2;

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

export async function lookAround(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
	/** What stands out may be known from the pictures before. */
	look = () => lookForSubject(picture, models),
): Promise<Glance> {
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxSubject", "onnxSelfieSegmenter", "onnxBlazeFace"],
		onLoading,
	);
	return {
		seen: await look(),
		people: await findPeople(picture, models),
		showsFace: await showsFace(picture, models),
	};
}

export function subjectIn({
	seen,
	people,
	showsFace,
}: Glance): RoughMask | undefined {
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
