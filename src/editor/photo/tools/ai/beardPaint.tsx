/*
 * Ties the beard catalog to the server's beard route; `PersonPresets` does the work, and
 * `beardMask` says where the face may change.
 */
import type { PhotoTool } from "../../session/photoSession.ts";
import { PersonPresets } from "./PersonPresets.tsx";
import { beardMask } from "./personMasks.ts";

/** A beard, or another one. */
export const beardPaint: PhotoTool = {
	name: "beardPaint",
	icon: "beard",
	// Hair, too.
	remoteFlag: "is_hair_variant",
	route: "/image/beardPaint",
	Panel: () => (
		<PersonPresets feature="beardPaint" catalog="beard" maskOf={beardMask} />
	),
};
