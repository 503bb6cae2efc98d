import { type Tracks, trackNames } from "../../../project/projectDocument.ts";
import { itemEndSec } from "../../../project/timelineItem.ts";

/** When the last item of any track ends; 0 for an empty project. */
export function timelineTotalDuration(tracks: Tracks): number {
	return Math.max(
		0,
		...trackNames.flatMap((track) => tracks[track].map(itemEndSec)),
	);
}
