import type { Remote } from "../worker/calls.ts";
import { type FoundFace, findFaces } from "./findFaces.ts";
import { type ModelHost, Models, type OnLoading } from "./models.ts";

/**
 * Looks into pictures with models that work on the device. Each method lies in a file of
 * its own, gets the picture for itself and loads its models when it is first called.
 */
export class ModelEngine {
	readonly #models: Models;

	constructor(host: Remote<ModelHost>) {
		this.#models = new Models(host);
	}

	/** All faces, the largest first. */
	findFaces(picture: ImageBitmap, onLoading?: OnLoading): Promise<FoundFace[]> {
		return lookInto(picture, () => findFaces(picture, this.#models, onLoading));
	}
}

async function lookInto<Found>(
	picture: ImageBitmap,
	look: () => Promise<Found>,
): Promise<Found> {
	try {
		return await look();
	} finally {
		picture.close();
	}
}
