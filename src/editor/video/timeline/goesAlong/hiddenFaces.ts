import {
	areAllHidden,
	everybody,
	faceBlurConfigOf,
	isEverybody,
	type PointedFace,
} from "../../../../project/clips/faceBlurConfig.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { turnsToUpright } from "../canvas/clipStanding.ts";
import { sameMomentOn } from "../times/sameMoment.ts";

/**
 * The part of a clip that hides faces stays on its pictures when the clip begins elsewhere
 * or plays at another speed. It may lie beyond the clip's ends, which can be drawn out again.
 */
export function withFacesHiddenAsOn(
	before: TimelineItem,
	now: TimelineItem,
): TimelineItem {
	const { faceBlurConfig: blur } = before;
	if (!blur) return now;
	const timeNow = (time: unknown) =>
		time === undefined ? undefined : sameMomentOn(before, now, Number(time));
	const startTime = timeNow(blur.startTime);
	const endTime = timeNow(blur.endTime);
	return startTime === blur.startTime && endTime === blur.endTime
		? now
		: { ...now, faceBlurConfig: { ...blur, startTime, endTime } };
}

/** In other media nobody knows who is who: all are hidden until the user chooses anew. */
export function withAllFacesHidden(now: TimelineItem): TimelineItem {
	const blur = faceBlurConfigOf(now);
	if (!blur) return now;
	const { blurRadius } = blur;
	return { ...now, faceBlurConfig: { blurRadius, targetFaces: [everybody] } };
}

/** The faces that the user has pointed at, where they are in another version of the media. */
export function withPointedFaces(
	now: TimelineItem,
	move: (face: PointedFace) => PointedFace,
): TimelineItem {
	const blur = faceBlurConfigOf(now);
	if (!blur) return now;
	const moved = (faces: readonly PointedFace[]) =>
		faces.map((face) => (isEverybody(face) ? face : move(face)));
	const { targetFaces = [], shownFaces } = blur;
	return {
		...now,
		faceBlurConfig: {
			...blur,
			targetFaces: moved(targetFaces),
			...(shownFaces && { shownFaces: moved(shownFaces) }),
		},
	};
}

/** From when to when a clip hides faces, in seconds from its start; nothing where it does not. */
export function hiddenFacesPart({
	faceBlurConfig: blur,
	durationSec,
}: TimelineItem): [fromSec: number, toSec: number] | undefined {
	if (!blur) return undefined;
	const from = Math.max(0, Number(blur.startTime ?? 0));
	const to = Math.min(durationSec, Number(blur.endTime ?? durationSec));
	return from < to ? [from, to] : undefined;
}

/**
 * By how many quarters clockwise a clip's media are turned when somebody looks for faces. Those
 * who were chosen stay found, however the clip is turned later.
 */
export function turnsForFaces(item: TimelineItem): number {
	const config = faceBlurConfigOf(item);
	if (config && (config.turns !== undefined || !areAllHidden(item)))
		return config.turns ?? 0;
	return turnsToUpright(item);
}
