import type { TrackName } from "../../../../project/projectDocument.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { laneHeight } from "../../timeline/tracks/trackGroups.ts";
import type { TimelineStage } from "../stage/timelineStage.ts";
import type { ItemStrip } from "./itemStrip.ts";
import { SoundStrip } from "./soundStrip.ts";
import { ThumbnailStrip } from "./thumbnailStrip.ts";

export function hasStrip(track: TrackName): boolean {
	return track === "videoOverlayClips" || track === "audioClips";
}

/** Whether items say in words what they are. Pictures of main clips lie below their blocks. */
export function hasLabel(track: TrackName): boolean {
	return track !== "videoClips" && !hasStrip(track);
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
	return new ThumbnailStrip(place, laneHeight, (item) =>
		files.thumbnailPath(item),
	);
}
