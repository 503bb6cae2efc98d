/*
 * Offers glasses presets for a chosen face and splits them by how they are made. Presets with a
 * retouch style go into a map, whose keys tell the panel which ones putOn can make; that function
 * returns an edit bound to the mesh of the face. The others have no style here and rely on
 * glassesMask for the area to paint.
 */
import { presets } from "../../../../../content/presets/glasses/presets.ts";
import type { FoundFace } from "../../../../../engine/models/faces/findFaces.ts";
import type { GlassesStyle } from "../../../../../engine/photo/retouch/glasses/glassesStyle.ts";
import { wearsGlasses } from "../../../../../engine/photo/retouch/glasses/wearsGlasses.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { UserMessageError } from "../../../../ui/process/uiErrors.ts";
import type { PhotoSession, PhotoTool } from "../../session/photoSession.ts";
import { PersonPresets } from "./PersonPresets.tsx";
import { glassesMask } from "./personMasks.ts";

/** Puts glasses on a face: some dark ones by itself, while all others need a model. */
export const glass: PhotoTool = {
	name: "glass",
	icon: "glasses",
	remoteFlag: "is_glasses",
	// Reads the map only on rendering, because it is declared further down and isn't ready while
	// this object is built.
	Panel: () => (
		<PersonPresets
			feature="glass"
			catalog="glasses"
			maskOf={glassesMask}
			own={new Set(sunglasses.keys())}
			edit={putOn}
		/>
	),
};

const sunglasses = new Map<string, GlassesStyle>(
	Object.entries(presets.glasses).flatMap(([id, preset]) =>
		"retouch" in preset ? [[id, preset.retouch]] : [],
	),
);

async function putOn(session: PhotoSession, face: FoundFace, id: string) {
	const style = sunglasses.get(id);
	const isFree = await session.work(appStrings.glasses, async () => {
		const photo = await session.picture();
		const hasOthers = wearsGlasses(photo, face.points);
		// Closed before the throw, so a refusal doesn't leave the picture open.
		photo.close();
		if (hasOthers) throw new UserMessageError(appStrings.wearsGlassesAlready);
		return true;
	});
	return isFree && style
		? {
				looks: [],
				retouch: [{ kind: "glasses" as const, mesh: face.points, style }],
			}
		: undefined;
}
