import {
	type Tracks,
	trackNames,
} from "../../../../project/projectDocument.ts";
import { itemEndSec } from "../../../../project/timelineItem.ts";

/** A state never changes, and several ask about it for each frame. */
const known = new WeakMap<Tracks, number>();

/** When the last item of any track ends; 0 for an empty project. */
export function timelineTotalDuration(tracks: Tracks): number {
	let length = known.get(tracks);
	if (length === undefined) {
		length = Math.max(
			0,
			...trackNames.flatMap((track) => tracks[track].map(itemEndSec)),
		);
		known.set(tracks, length);
	}
	return length;
}
