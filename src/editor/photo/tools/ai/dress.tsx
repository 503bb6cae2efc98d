/*
 * Ties the clothes catalog to the server's dress route; `PersonPresets` does the work within the
 * area that `clothesMask` gives.
 */
import type { PhotoTool } from "../../session/photoSession.ts";
import { PersonPresets } from "./PersonPresets.tsx";
import { clothesMask } from "./personMasks.ts";

/** Other clothes for somebody. */
export const dress: PhotoTool = {
	name: "dress",
	icon: "clothes",
	remoteFlag: "is_dress",
	route: "/image/dress",
	Panel: () => (
		<PersonPresets feature="dress" catalog="dress" maskOf={clothesMask} />
	),
};
