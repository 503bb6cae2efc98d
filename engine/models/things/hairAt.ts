import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Place } from "../../mask/parts/areas.ts";
import { outlineAt } from "../answers/outlinesAt.ts";
import type { Models } from "../models.ts";
import type { KnownPicture } from "./knownPicture.ts";

/** The farther hair falls, the less the model is sure of it: what is as likely as this is hair. */
const leastLikely = 0.35;

/** All hair that hangs together with that at some places; `skin` is where there is none. */
export async function hairAt(
	{ picture, features }: KnownPicture,
	places: readonly Place[],
	skin: readonly Place[],
	models: Models,
): Promise<MaskPicture> {
	const { shares, ...size } = await outlineAt(
		picture,
		features,
		places,
		skin,
		models,
	);
	const alpha = Uint8Array.from(shares, (share) =>
		share > leastLikely ? 255 : 0,
	);
	return { ...size, alpha };
}
