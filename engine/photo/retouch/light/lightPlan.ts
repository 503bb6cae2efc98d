import type { Lamp } from "./lamp.ts";

/** How a photo is lit anew. */
export interface LightPlan {
	/** What stays of the photo's own light on the subject. */
	own: { color: string; light: number };
	/** The same behind it. */
	behind: { color: string; light: number };
	/** Three at most. */
	lamps: readonly Lamp[];
	/** Light that hangs in the air around a place, in fractions of the photo. */
	haze?: { at: readonly [x: number, y: number]; color: string; light: number };
}
