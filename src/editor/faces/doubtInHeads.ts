import type { FacesToHide } from "../../../engine/models/faces/chooseFaces.ts";
import { appStrings } from "../../l10n/appStrings.ts";

/** On fewer pixels, the faces of a large group can't be told. */
export const pixelsForHeads = 1600 * 1200;

/** Among so many faces one is easily overlooked. */
const crowdFaces = 6;

/** What the user had better look at before somebody counts as hidden. */
export function doubtInHeads({
	faces,
	faceless,
}: FacesToHide): string | undefined {
	if (faceless.length) return appStrings.someFacesNotFound;
	return faces.length < crowdFaces ? undefined : appStrings.othersMayBeMissed;
}
