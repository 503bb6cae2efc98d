import {
	emptyProject,
	type ProjectState,
	type Tracks,
} from "../../../project/projectDocument.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { relayoutVideoTrack } from "./tracks/mainTrack.ts";

/** An item for tests, named by its id. */
export function item(
	clipId: string,
	startSec: number,
	durationSec: number,
	more: Partial<TimelineItem> = {},
): TimelineItem {
	const times = { startSec, durationSec, fps: 30 };
	return newTimelineItem({ clipId, label: clipId, ...times, ...more });
}

/** A project for tests; its main track is laid out. */
export function project(
	tracks: Partial<Tracks>,
	more: Partial<ProjectState> = {},
): ProjectState {
	const videoClips = relayoutVideoTrack(tracks.videoClips ?? []);
	return { ...emptyProject, ...more, ...tracks, videoClips };
}

/** Where the items of a track lie: [start, end] by id. */
export function spans(items: readonly TimelineItem[]) {
	const round = (value: number) => Math.round(value * 1e6) / 1e6;
	return Object.fromEntries(
		items.map(({ clipId, startSec, durationSec }) => [
			clipId,
			[round(startSec), round(startSec + durationSec)],
		]),
	);
}

export const view = { pixelsPerSecond: 50, playheadSec: 100 };
