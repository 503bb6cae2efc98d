import type { CropFields } from "../../../../../engine/protocol/stack.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { canvasAspect, croppedSourceAspect } from "../canvas/clipPlacement.ts";
import { fillingAsBefore } from "../canvas/turnedClip.ts";
import { withoutCaptionsOf } from "../captions/withCaptions.ts";
import { onOtherMedia } from "../goesAlong/fixedToMedia.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { changeBox } from "../keyframes/changeBox.ts";
import { compactOverlayLanes, firstFreeTrackRow } from "../tracks/lanes.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";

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
	film: ProjectState,
	clipId: string,
	media: NewMedia,
): ProjectState {
	const found = findItem(film, clipId);
	if (!found) return film;
	const { track, index, item } = found;
	const project = { ...film, textClips: withoutCaptionsOf(film, item) };
	const replaced: TimelineItem = {
		...onOtherMedia(item, media.durationSec),
		activeVersion: media.version,
		thumbnailVersion: media.version,
		label: media.label,
		fps: media.fps,
		contentDurationSec: media.durationSec,
		sourceWidth: media.width,
		sourceHeight: media.height,
		canvasTransform: { ...item.canvasTransform, ...media.crop },
	};
	if (track === "videoClips") {
		const clip = {
			...fillingAsBefore(item, replaced, canvasAspect(film)),
			isImage: false,
			imageSourcePath: undefined,
		};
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
	if (track !== "videoOverlayClips") return film;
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
	film: ProjectState,
	clipId: string,
	picture: Omit<NewMedia, "fps" | "durationSec">,
): ProjectState {
	const found = findItem(film, clipId);
	if (!found) return film;
	const { track, index, item } = found;
	const project = { ...film, textClips: withoutCaptionsOf(film, item) };
	const replaced = {
		...onOtherMedia(item, item.durationSec),
		label: picture.label,
		sourceWidth: picture.width,
		sourceHeight: picture.height,
		canvasTransform: { ...item.canvasTransform, ...picture.crop },
	};
	if (track === "videoClips") {
		const clip: TimelineItem = {
			...fillingAsBefore(item, replaced, canvasAspect(film)),
			isImage: true,
			imageSourcePath: picture.path,
			activeVersion: picture.version,
			thumbnailVersion: picture.version,
			fps: photoFps,
			contentDurationSec: longestPhotoSec,
		};
		return { ...project, videoClips: project.videoClips.with(index, clip) };
	}
	if (track !== "videoOverlayClips") return film;
	const overlay = fitVideoOverlayBox(
		{ ...replaced, mediaOverlayPath: picture.path },
		project,
	);
	const overlays = project.videoOverlayClips.with(index, overlay);
	return { ...project, videoOverlayClips: overlays };
}

/** Gives an overlay's box the shape of its cropped picture; the box keeps its width. */
export function fitVideoOverlayBox(
	item: TimelineItem,
	canvas: Parameters<typeof canvasAspect>[0],
): TimelineItem {
	const shape = croppedSourceAspect(item) / canvasAspect(canvas);
	if (!(shape > 0 && shape < Number.POSITIVE_INFINITY)) return item;
	return changeBox(item, (box) => ({ ...box, sizeH: box.sizeW / shape }));
}
