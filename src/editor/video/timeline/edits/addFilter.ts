import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	newTimelineItem,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { firstFreeTrackRow } from "../tracks/lanes.ts";
import { videoClipAtTime } from "../tracks/mainTrack.ts";
import { roundToPixel, type TimelineView } from "../tracks/snapping.ts";

const filterSec = 3;

type NewFilter = Pick<TimelineItem, "clipId" | "label"> &
	Partial<
		Pick<TimelineItem, "effectFilePath" | "filterIntensity" | "tuneValues">
	>;

/** Adds a colour filter or adjustments over the clip at the playhead. */
export function addFilterClip(
	project: ProjectState,
	filter: NewFilter,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): ProjectState {
	const atPlayhead = roundToPixel(playheadSec, pixelsPerSecond);
	const clip = videoClipAtTime(project.videoClips, playheadSec);
	const startSec = clip?.startSec ?? atPlayhead;
	const endSec = clip ? itemEndSec(clip) : atPlayhead + filterSec;
	const { filterClips } = project;
	const item = newTimelineItem({
		...filter,
		startSec,
		durationSec: endSec - startSec,
		fps: 0,
		contentDurationSec: 3600,
		rowIndex: firstFreeTrackRow(filterClips, startSec, endSec),
	});
	return { ...project, filterClips: [...filterClips, item] };
}
