import {
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { longestPhotoSec, photoFps } from "../timeline/edits/replaceMedia.ts";
import type { ClipMedia } from "./clipMedia.ts";

/** How long a photo is shown at first. */
export const photoSec = 3;

/** Of a project's first clip, also when it is a photo. */
export const firstClipLabel = "Video";

/** What the timeline writes on a clip: "Clip 3" for "clip_3". */
export function mainClipLabel(clipId: string): string {
	return clipId.replace("clip_", "Clip ");
}

/** Whether a label says no more than that it is a clip; pieces keep that of the whole. */
export const isPlainLabel = (label: string) =>
	label === firstClipLabel || /^Clip \d+$/.test(label);

/** A clip of the main track that shows all of its media. */
export function newMainClip(
	clipId: string,
	label: string,
	{ path, isImage, info }: ClipMedia,
	startSec = 0,
): TimelineItem {
	const size = { sourceWidth: info.realWidth, sourceHeight: info.realHeight };
	if (!isImage)
		return newTimelineItem({
			clipId,
			label,
			startSec,
			...size,
			durationSec: info.durationSec,
			fps: info.fps,
		});
	return newTimelineItem({
		clipId,
		label,
		startSec,
		...size,
		durationSec: photoSec,
		contentDurationSec: longestPhotoSec,
		fps: photoFps,
		isImage: true,
		imageSourcePath: path,
	});
}
