import {
	findItem,
	type ProjectState,
	type TrackName,
} from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { setClipDuration } from "./clipDuration.ts";
import { sourceLimitedEnd } from "./clipSpeed.ts";
import { firstFreeTrackRow } from "./lanes.ts";
import { withMainTrack } from "./mainTrack.ts";

const animations = [
	"animationStartFilePath",
	"animationStartDurationSec",
	"animationEndFilePath",
	"animationEndDurationSec",
	"animationComboFilePath",
	"animationComboStartSec",
	"animationComboEndSec",
] as const;

/** What a copy takes over besides its time and name; the rest starts afresh. */
const copied: Record<TrackName, readonly (keyof TimelineItem)[]> = {
	videoClips: [
		"fps",
		"trimStartSec",
		"contentOffsetSec",
		"isImage",
		"imageSourcePath",
		"sourceWidth",
		"sourceHeight",
		"opacity",
		"canvasTransform",
		...animations,
	],
	textClips: [
		"trimStartSec",
		"box",
		"canvasTransform",
		"stickerAssetPath",
		"lottieAssetPath",
		"customText",
		"fontFamily",
		"mediaOverlayPath",
		"isVideoOverlay",
	],
	audioClips: ["trimStartSec", "audioFilePath", "minStartSec", "peakAmplitude"],
	filterClips: ["effectFilePath", "tuneValues", "filterIntensity"],
	effectClips: ["effectFilePath", "tuneValues"],
	videoOverlayClips: [
		"fps",
		"trimStartSec",
		"contentOffsetSec",
		"sourceWidth",
		"sourceHeight",
		"opacity",
		"canvasTransform",
		"chromaKeyTransparent",
		"box",
		"mediaOverlayPath",
		"isVideoOverlay",
		...animations,
	],
};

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
 * same time in a free lane. `mediaPath` is the copy's own file of a video or picture.
 */
export function duplicateItem(
	project: ProjectState,
	clipId: string,
	newId: string,
	mediaPath?: string,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found || !canDuplicate(found.track, found.item)) return project;
	const { track, item } = found;
	const { label, startSec, durationSec, contentDurationSec } = item;
	const fields = copied[track].map((field) => [field, item[field]]);
	let copy = newTimelineItem({
		fps: 0,
		...Object.fromEntries(fields.filter(([, value]) => value !== undefined)),
		...{ label, startSec, durationSec, contentDurationSec },
		clipId: newId,
	});
	if (track === "videoClips") {
		if (item.isImage && mediaPath)
			copy = { ...copy, imageSourcePath: mediaPath };
		return withMainTrack(project, [...project.videoClips, withinSource(copy)]);
	}
	if (item.overlayId !== undefined) copy = { ...copy, overlayId: newId };
	if (item.isVideoOverlay)
		copy = withinSource({
			...copy,
			mediaOverlayPath: mediaPath ?? item.mediaOverlayPath,
		});
	const rowIndex = firstFreeTrackRow(
		project[track],
		startSec,
		itemEndSec(copy),
	);
	return { ...project, [track]: [...project[track], { ...copy, rowIndex }] };
}

/** A slowed down item is longer than its source, but its copy plays at normal speed. */
function withinSource(copy: TimelineItem): TimelineItem {
	const longest = sourceLimitedEnd(copy) - copy.startSec;
	return setClipDuration(copy, Math.min(copy.durationSec, longest));
}
