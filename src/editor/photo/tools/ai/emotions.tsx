/*
 * Ties the catalog of expressions to its server route; `PersonPresets` does the work within the
 * area that `movingFaceMask` gives.
 */
import type { PhotoTool } from "../../session/photoSession.ts";
import { PersonPresets } from "./PersonPresets.tsx";
import { movingFaceMask } from "./personMasks.ts";

/** Gives a face another expression. */
export const emotions: PhotoTool = {
	name: "emotions",
	icon: "emotion",
	remoteFlag: "is_facial",
	route: "/image/emotions",
	Panel: () => (
		<PersonPresets
			feature="emotions"
			catalog="emotions"
			maskOf={movingFaceMask}
		/>
	),
};
