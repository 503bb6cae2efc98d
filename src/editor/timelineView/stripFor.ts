/*
 * Chooses the painter for a track's items: a sound strip for audioClips, a thumbnail strip for the
 * rest. Both get their file paths through ItemFiles, made for the session's project folder.
 */
import type { TrackName } from "../../project/projectDocument.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { laneHeight } from "../timeline/trackGroups.ts";
import type { ItemStrip } from "./itemStrip.ts";
import { SoundStrip } from "./soundStrip.ts";
import { ThumbnailStrip } from "./thumbnailStrip.ts";
import type { TimelineStage } from "./timelineStage.ts";

export const mainTrackHeight = 50;

/**
 * Ask this before stripFor, which would give a thumbnail strip to a text or filter track too.
 */
export function hasStrip(track: TrackName): boolean {
	return (
		track === "videoClips" ||
		track === "videoOverlayClips" ||
		track === "audioClips"
	);
}

/** What paints the media of a track's items. */
export function stripFor(
	track: TrackName,
	place: HTMLElement,
	stage: TimelineStage,
): ItemStrip {
	const files = new ItemFiles(stage.session.projectFolder);
	if (track === "audioClips")
		return new SoundStrip(
			place,
			laneHeight,
			(item) => files.soundPath(item),
			() => stage.placeSoon(),
		);
	const height = track === "videoClips" ? mainTrackHeight : laneHeight;
	// The path follows thumbnailVersion; the copy leaves the item's own activeVersion alone.
	return new ThumbnailStrip(place, height, (item) =>
		files.mediaPath({ ...item, activeVersion: item.thumbnailVersion }),
	);
}
