import type { KnownPicture } from "../../../engine/models/things/knownPicture.ts";
import { modelEngine } from "../../native/modelEngine.ts";

/** Finds out what lies where in a picture; tells how much of the models is here, from 0 to 1. */
export type Look = (
	onLoading: (loaded: number) => void,
) => Promise<KnownPicture>;

export const lookInto =
	(source: () => Promise<ImageBitmap>): Look =>
	async (onLoading) => {
		const picture = await source();
		const known = await modelEngine.calls.knowPicture(
			await createImageBitmap(picture),
			onLoading,
		);
		return { picture, ...known };
	};
