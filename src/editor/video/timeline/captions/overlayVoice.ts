import { areCaptions } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import {
	type Canvas,
	carriedAlong,
	middleOf,
	turnedAround,
	widthOnOverlay,
} from "./captionsPlace.ts";
import { followVoice } from "./followVoice.ts";

/** Seconds, and parts of the canvas, that differ by less are as good as the same. */
const slack = 0.005;

/** The video over the film whose voice captions are, by where they stand; none for all others. */
export function overlayHeardIn(
	captions: TimelineItem,
	film: Pick<ProjectState, "videoOverlayClips"> & Canvas,
): TimelineItem | undefined {
	if (!areCaptions(captions)) return undefined;
	const { startSec } = captions;
	const here = film.videoOverlayClips.filter((overlay) => {
		const isHeard =
			overlay.isVideoOverlay &&
			startSec > overlay.startSec - slack &&
			startSec < itemEndSec(overlay) - slack &&
			Math.abs(overlay.box.sizeW * widthOnOverlay - captions.box.sizeW) < slack;
		if (!isHeard) return false;
		const { box } = overlay;
		const upright = turnedAround(box, captions.box, -box.rotation, film);
		const [x, y] = middleOf(upright);
		return isWithin(x, box.posX, box.sizeW) && isWithin(y, box.posY, box.sizeH);
	});
	// Of two in one place, none speaks on after its end.
	const endSec = itemEndSec(captions) - slack;
	return here.find((overlay) => endSec < itemEndSec(overlay)) ?? here[0];
}

const isWithin = (place: number, begin: number, length: number) =>
	place >= begin && place <= begin + length;

/** Lets captions go with the video over the film whose voice they are, in time and in place. */
export function followOverlays(
	before: ProjectState,
	after: ProjectState,
): ProjectState {
	if (before.videoOverlayClips === after.videoOverlayClips) return after;
	if (!after.textClips.some(areCaptions)) return after;
	const stood = new Map(before.textClips.map((item) => [item.clipId, item]));
	const textClips = after.textClips.flatMap((item) => {
		const old = stood.get(item.clipId);
		const overlay = old && overlayHeardIn(old, before);
		if (!overlay) return item;
		const now = after.videoOverlayClips.find(
			({ clipId }) => clipId === overlay.clipId,
		);
		if (now === overlay) return item;
		const heard = now && followVoice(item, overlay, now);
		if (!heard) return [];
		return {
			...heard,
			box: carriedAlong(
				item.box,
				{ box: overlay.box, canvas: before },
				{ box: now.box, canvas: after },
			),
		};
	});
	return {
		...after,
		textClips: withoutOverlaps(after.textClips, textClips),
	};
}
