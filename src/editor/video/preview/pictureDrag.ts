import { hapticLightImpact } from "../../../platform/haptics.ts";
import type { Motion } from "../timeline/canvas/clipPlacement.ts";

/** Something on the picture that fingers hold. */
export interface PictureDrag {
	/** The fingers have it as it is now: what follows counts from here. */
	hold(): void;
	move(motion: Motion): void;
	/** They let go: what became of it is an undo step. */
	end(): void;
}

/** A tick for each guide that is reached, and none while it is held. */
export function tickOnNewGuide<Guide>(
	reached: ReadonlySet<Guide>,
	held: ReadonlySet<Guide>,
): void {
	if ([...reached].some((guide) => !held.has(guide))) hapticLightImpact();
}
