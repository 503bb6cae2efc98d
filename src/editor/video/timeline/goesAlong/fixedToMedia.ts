import { valueAt } from "../../../../../engine/keyframes/evaluateKeyframes.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import {
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import {
	addKeyframeAt,
	keyframeTolerance,
	remapKeyframes,
} from "../keyframes/keyframes.ts";
import { setClipDuration } from "../times/clipDuration.ts";
import { shownPart } from "../times/filmPart.ts";
import { sameMomentOn } from "../times/sameMoment.ts";
import {
	withAllFacesHidden,
	withFacesHiddenAsOn,
	withPointedFaces,
} from "./hiddenFaces.ts";

/*
 * What belongs to a clip is fixed to moments of its media: keyframes, animations, and who is
 * hidden. Whatever changes a clip's times or media goes through here, so that all of it goes
 * along. Its place in the picture is kept by `canvasFormat.ts` and `overlayBoxSize.ts`.
 */

/**
 * An item that begins elsewhere in its media, or plays them at another speed: all that is fixed
 * to a moment stays on what is seen and heard then.
 */
export function atSameMoments(
	before: TimelineItem,
	now: TimelineItem,
): TimelineItem {
	const timeNow = (time: number) => {
		const moved = sameMomentOn(before, now, time);
		return Math.abs(moved - time) < roundingSec ? time : moved;
	};
	const moving = before.animationComboFilePath
		? {
				...now,
				animationComboStartSec: timeNow(before.animationComboStartSec),
				animationComboEndSec: timeNow(before.animationComboEndSec),
			}
		: now;
	const moved = remapKeyframes(moving, timeNow);
	return withFacesHiddenAsOn(before, movingToItsEdges(before, moved, timeNow));
}

/**
 * Where an edge cuts off the keyframe that something moves to, it gets one with what is seen
 * there, as on both sides of a cut: else nothing would move at all.
 */
function movingToItsEdges(
	before: TimelineItem,
	now: TimelineItem,
	timeNow: (time: number) => number,
): TimelineItem {
	const { durationSec } = now;
	const times = before.keyframeTimes.map(timeNow);
	const edges = [
		Math.min(...times) < -keyframeTolerance ? 0 : [],
		Math.max(...times) > durationSec + keyframeTolerance ? durationSec : [],
	].flat();
	let moving = now;
	for (const edgeSec of edges)
		for (const [property, points] of Object.entries(before.keyframes)) {
			const seen = valueAt(points, sameMomentOn(now, before, edgeSec));
			if (seen !== undefined)
				moving = addKeyframeAt(moving, property, edgeSec, seen);
		}
	return moving;
}

/** An item that shows other media, from their start: nothing of the old ones is left in it. */
export function onOtherMedia(
	item: TimelineItem,
	durationSec: number,
): TimelineItem {
	// What moves it goes on at its pace.
	const fitted = atSameMoments(item, setClipDuration(item, durationSec));
	const share = Math.min(1, durationSec / item.durationSec);
	return {
		...withAllFacesHidden(fitted),
		animationComboStartSec: item.animationComboStartSec * share,
		animationComboEndSec: item.animationComboEndSec * share,
		trimStartSec: 0,
		contentOffsetSec: 0,
		speedFactor: 1,
		speedSegments: [],
		// What was see-through there, or was asked of a model, was the old picture.
		chromaKeyTransparent: undefined,
		lastAiEditPrompt: undefined,
		lastAiEditModel: undefined,
	};
}

/** The clip as it shows the same of a film that holds only this part. */
export function withinPart(
	item: TimelineItem,
	[fromSec]: FilmPart,
	contentDurationSec: number,
): TimelineItem {
	const trimStartSec = Math.max(0, shownPart(item)[0] - fromSec);
	const within = { ...item, trimStartSec, contentOffsetSec: 0 };
	return withPointedFaces({ ...within, contentDurationSec }, (face) => ({
		...face,
		time: (face.time ?? 0) - fromSec,
	}));
}
