import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { overlayHeardIn } from "./overlayVoice.ts";

/** The clip whose voice captions are, by where they stand: one of the film, or a video over it. */
export function speakerOf(
	captions: TimelineItem,
	film: Pick<ProjectState, "videoClips" | "videoOverlayClips">,
): TimelineItem | undefined {
	const { startSec } = captions;
	const heard = film.videoClips.filter(
		(clip) =>
			clip.startSec - roundingSec < startSec &&
			startSec < itemEndSec(clip) - roundingSec,
	);
	// Where clips pass into each other two are heard; none speaks on after its end.
	const isWithin = (clip: TimelineItem) =>
		itemEndSec(captions) < itemEndSec(clip) + roundingSec;
	return overlayHeardIn(captions, film) ?? heard.find(isWithin) ?? heard.at(-1);
}
