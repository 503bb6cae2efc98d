import { clearSubject } from "../mask/clearSubject.ts";
import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { colorPlanes } from "./colorPlanes.ts";
import { showsFace } from "./faces/findFaces.ts";
import { findPeople } from "./findPeople.ts";
import type { Picture } from "./modelPicture.ts";
import { loadRuntime, type Models, type OnLoading } from "./models.ts";
import { withHeads } from "./withHeads.ts";
import { areSubject, sum, withPeople } from "./withPeople.ts";

const side = 320;
/** A subject takes up at least so much of its picture. */
const leastShare = 0.002;
/** So far its edge may lie from the real one, in the model's pixels: farther away are only others. */
const doubt = 2;

/** What a picture is about: people, animals, things. Nothing when no part of it stands out. */
export async function cutOut(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const found = await findSubject(picture, models, onLoading);
	const subject =
		found && clearSubject(await withHeads(picture, found, models));
	return subject && refineMask(picture, subject, doubt);
}

/** The same as the models see it. */
export async function findSubject(
	picture: Picture,
	models: Models,
	onLoading?: OnLoading,
): Promise<RoughMask | undefined> {
	// All are loaded together, so that their progress is one.
	const [model] = await models.open(
		["onnxSubject", "onnxSelfieSegmenter", "onnxBlazeFace"],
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
	const subject = withPeople(
		{ ...whole, shares },
		await findPeople(picture, models),
		await showsFace(picture, models),
	);
	return sum(subject.shares) < leastShare * shares.length ? undefined : subject;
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
