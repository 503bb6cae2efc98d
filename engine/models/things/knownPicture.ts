import type { RoughMask } from "../../mask/roughMask.ts";
import { findPeople } from "../answers/findPeople.ts";
import { findThings, type NamedThing } from "../answers/findThings.ts";
import { featuresOf } from "../answers/pictureFeatures.ts";
import type { Models, OnLoading } from "../models.ts";
import { findSubject } from "../subject/findSubject.ts";

/** What has to be known of a picture to tell what lies where. */
export interface PictureKnowledge {
	features: Float32Array;
	/** What the picture is about, if anything. */
	subject?: RoughMask;
	/** Where people are, also those who are not among the things. */
	people: RoughMask;
	things: NamedThing[];
}

export interface KnownPicture extends PictureKnowledge {
	picture: ImageBitmap;
}

/** Takes a second or two, so begin before the user taps. */
export async function knowPicture(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<PictureKnowledge> {
	// All are loaded together, so that their progress is one.
	await models.open(
		["onnxEfficientSam", "onnxEfficientSamMask", "onnxKinds"],
		onLoading,
	);
	return {
		features: await featuresOf(picture, models),
		subject: await findSubject(picture, models),
		people: await findPeople(picture, models),
		things: await findThings(picture, models),
	};
}
