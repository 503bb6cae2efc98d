import type { MaskPicture } from "../../mask/maskPicture.ts";
import { sum } from "../../mask/parts/agreement.ts";
import { clearSubject } from "../../mask/parts/clearSubject.ts";
import { refineMask } from "../../mask/refine/refineMask.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { findForeground } from "../answers/findForeground.ts";
import { findPeople } from "../answers/findPeople.ts";
import { showsFace } from "../faces/findFaces.ts";
import type { Models, OnLoading } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";
import { withHeads } from "./withHeads.ts";
import { areSubject, withPeople } from "./withPeople.ts";

/** A subject takes up at least so much of its picture. */
const leastSubjectShare = 0.002;
/** So far its edge may lie from the real one, in the model's pixels: farther away are only others. */
const edgeDoubtPixels = 2;

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function subjectOf(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const found = await findSubject(picture, models, onLoading);
	const subject =
		found && clearSubject(await withHeads(picture, found, models));
	return subject && refineMask(picture, subject, edgeDoubtPixels);
}

/** The same as the models see it at a glance. */
export async function findSubject(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<RoughMask | undefined> {
	return subjectIn(await glanceAt(picture, models, onLoading));
}

interface Glance {
	/** What stands out, whatever it is. */
	seen: RoughMask;
	people: RoughMask;
	showsFace: boolean;
}

export async function glanceAt(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
	/** What stands out may be known from the pictures before. */
	look = () => findForeground(picture, models),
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
	return sum(shares) < leastSubjectShare * shares.length ? undefined : subject;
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
