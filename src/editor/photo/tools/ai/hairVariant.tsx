/*
 * Lists hair presets in the shared person panel, with hairMask for the area to paint and no edit
 * of its own.
 */
import type { PhotoTool } from "../../session/photoSession.ts";
import { PersonPresets } from "./PersonPresets.tsx";
import { hairMask } from "./personMasks.ts";

/** Another hairstyle. */
export const hairVariant: PhotoTool = {
	name: "hairVariant",
	icon: "hair",
	remoteFlag: "is_hair_variant",
	route: "/image/hairVariant",
	Panel: () => (
		<PersonPresets feature="hairVariant" catalog="hair" maskOf={hairMask} />
	),
};
