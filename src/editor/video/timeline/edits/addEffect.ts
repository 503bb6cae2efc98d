import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { firstFreeTrackRow } from "../tracks/lanes.ts";
import { mainTrackEnd } from "../tracks/mainTrack.ts";
import { roundToPixel, type TimelineView } from "../tracks/snapping.ts";

const effectSec = 3;
/** Nobody would see less of an effect. */
const shortestSec = 0.5;

/**
 * Adds an effect at the playhead, not past the end of the video. With the playhead right
 * before that end or behind it, it covers the last seconds instead.
 */
export function addEffectClip(
	project: ProjectState,
	effect: Pick<TimelineItem, "clipId" | "label" | "effectFilePath"> &
		Partial<TimelineItem>,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): ProjectState {
	const end = project.videoClips.length
		? mainTrackEnd(project)
		: Number.POSITIVE_INFINITY;
	const atPlayhead = roundToPixel(playheadSec, pixelsPerSecond);
	const startSec =
		atPlayhead <= end - shortestSec ? atPlayhead : Math.max(0, end - effectSec);
	const durationSec = Math.min(effectSec, end - startSec);
	const item = newTimelineItem({
		...effect,
		startSec,
		durationSec,
		fps: 0,
		contentDurationSec: 3600,
		rowIndex: firstFreeTrackRow(
			project.effectClips,
			startSec,
			startSec + durationSec,
		),
	});
	return { ...project, effectClips: [...project.effectClips, item] };
}
