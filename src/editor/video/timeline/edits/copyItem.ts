import {
	findItem,
	type ProjectState,
	type TrackName,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { withMoreClips } from "../goesAlong/filmEnd.ts";
import { firstFreeTrackRow } from "../tracks/lanes.ts";

/** What a copy has of its own; in everything else it is the same. */
const ownInCopy = {
	rowIndex: 0,
	// Its media are a copy of the version that is shown.
	activeVersion: 0,
	thumbnailVersion: 0,
	// It led to the clip that followed.
	transition: undefined,
} satisfies Partial<TimelineItem>;

/** Whether there is anything to copy; captions, for one, can't be duplicated. */
export function canDuplicate(track: TrackName, item: TimelineItem): boolean {
	switch (track) {
		case "videoClips":
			return true;
		case "audioClips":
			return item.audioFilePath !== undefined;
		case "filterClips":
		case "effectClips":
			return item.effectFilePath !== undefined || item.tuneValues !== undefined;
		default:
			return item.overlayId !== undefined;
	}
}

/**
 * Adds a copy of an item: of a main clip at the end of its track, of all others at the
 * same time and place in a free lane. `mediaPath` is the copy's own file of a video or picture.
 */
export function copyItem(
	project: ProjectState,
	clipId: string,
	newId: string,
	mediaPath?: string,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found || !canDuplicate(found.track, found.item)) return project;
	const { track, item } = found;
	const { startSec } = item;
	let copy: TimelineItem = { ...item, ...ownInCopy, clipId: newId };
	if (track === "videoClips") {
		if (item.isImage && mediaPath)
			copy = { ...copy, imageSourcePath: mediaPath };
		return withMoreClips(project, [copy]);
	}
	if (item.overlayId !== undefined) copy = { ...copy, overlayId: newId };
	if (item.isVideoOverlay)
		copy = { ...copy, mediaOverlayPath: mediaPath ?? item.mediaOverlayPath };
	const rowIndex = firstFreeTrackRow(
		project[track],
		startSec,
		itemEndSec(copy),
	);
	return { ...project, [track]: [...project[track], { ...copy, rowIndex }] };
}
