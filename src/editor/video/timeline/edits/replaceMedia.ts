import type { CropFields } from "../../../../../engine/protocol/stack.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { setClipDuration } from "../clipDuration.ts";
import { withFacesHiddenThroughout } from "../hiddenFaces.ts";
import { shiftItemKeyframes } from "../keyframes/keyframes.ts";
import { compactOverlayLanes, firstFreeTrackRow } from "../lanes.ts";
import { followMainTrack } from "../linkedItems.ts";
import { withMainTrack } from "../mainTrack.ts";

/** A photo can be stretched to an hour. */
export const longestPhotoSec = 3600;
export const photoFps = 30;

/** A video that takes the place of an item's media, stored as a new version of it. */
interface NewMedia {
	version: number;
	label: string;
	fps: number;
	durationSec: number;
	width: number;
	height: number;
	/** The part that is seen; the same as before unless given. */
	crop?: CropFields;
	/** Where it lies; overlays name their file. */
	path: string;
}

/** Shows another video in a main clip or an overlay, from its start at normal speed. */
export function replaceMedia(
	project: ProjectState,
	clipId: string,
	media: NewMedia,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index, item } = found;
	const fitted = setClipDuration(item, media.durationSec);
	const replaced: TimelineItem = {
		...withFacesHiddenThroughout(shiftItemKeyframes(fitted, 0)),
		activeVersion: media.version,
		thumbnailVersion: media.version,
		label: media.label,
		fps: media.fps,
		contentDurationSec: media.durationSec,
		trimStartSec: 0,
		contentOffsetSec: 0,
		speedFactor: 1,
		speedSegments: [],
		sourceWidth: media.width,
		sourceHeight: media.height,
		canvasTransform: { ...item.canvasTransform, ...media.crop },
	};
	if (track === "videoClips") {
		const clip = { ...replaced, isImage: false, imageSourcePath: undefined };
		const clips = project.videoClips.with(index, clip);
		const laidOut = withMainTrack(project, clips);
		// What lies on the clip keeps its moment there: the new content is another one.
		const before = { ...clip, durationSec: item.durationSec };
		return followMainTrack(
			{ ...project, videoClips: project.videoClips.with(index, before) },
			laidOut,
			clipId,
		);
	}
	if (track !== "videoOverlayClips") return project;
	const others = project.videoOverlayClips.toSpliced(index, 1);
	const overlay = {
		...fitVideoOverlayBox(replaced, project),
		mediaOverlayPath: media.path,
		rowIndex: firstFreeTrackRow(
			others,
			replaced.startSec,
			itemEndSec(replaced),
		),
	};
	return {
		...project,
		videoOverlayClips: compactOverlayLanes(
			project.videoOverlayClips.with(index, overlay),
		),
	};
}

/** Shows a picture in a main clip or an overlay, for as long as that was there. */
export function replacePicture(
	project: ProjectState,
	clipId: string,
	picture: Omit<NewMedia, "fps" | "durationSec">,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index } = found;
	const item = {
		...found.item,
		label: picture.label,
		sourceWidth: picture.width,
		sourceHeight: picture.height,
		canvasTransform: { ...found.item.canvasTransform, ...picture.crop },
	};
	if (track === "videoClips") {
		const clip: TimelineItem = {
			...item,
			// Other faces, in other places.
			faceBlurConfig: undefined,
			isImage: true,
			imageSourcePath: picture.path,
			activeVersion: picture.version,
			thumbnailVersion: picture.version,
			fps: photoFps,
			contentDurationSec: longestPhotoSec,
			trimStartSec: 0,
			contentOffsetSec: 0,
			speedFactor: 1,
			speedSegments: [],
		};
		return { ...project, videoClips: project.videoClips.with(index, clip) };
	}
	if (track !== "videoOverlayClips") return project;
	const overlay = fitVideoOverlayBox(
		{ ...item, mediaOverlayPath: picture.path },
		project,
	);
	const overlays = project.videoOverlayClips.with(index, overlay);
	return { ...project, videoOverlayClips: overlays };
}

/** Gives an overlay's box the shape of its cropped picture; the box keeps its width. */
export function fitVideoOverlayBox(
	item: TimelineItem,
	{ canvasWidth = 0, canvasHeight = 0 }: Partial<ProjectState>,
): TimelineItem {
	const crop = item.canvasTransform;
	const width = item.sourceWidth * (crop.cropRight - crop.cropLeft);
	const height = item.sourceHeight * (crop.cropBottom - crop.cropTop);
	if (!(width > 0 && height > 0 && canvasWidth > 0 && canvasHeight > 0))
		return item;
	const sizeH = (item.box.sizeW * canvasWidth * height) / width / canvasHeight;
	return { ...item, box: { ...item.box, sizeH } };
}
