import { wholePicture } from "../../../../../engine/render/placement.ts";
import { playedSecondsOf } from "../../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import { mediaKindOfPath } from "../../../../media/view/mediaKind.ts";
import type { PointedFace } from "../../../../project/clips/faceBlurConfig.ts";
import type { VideoInfo } from "../../../../project/clips/videoInfo.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	isPicture,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { canvasAspect, croppedSourceAspect } from "../canvas/clipPlacement.ts";
import { type Reframing, reframed } from "../canvas/reframed.ts";
import { fillingAsBefore } from "../canvas/turnedClip.ts";
import { withinPart } from "../goesAlong/fixedToMedia.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import {
	withAllFacesHidden,
	withPointedFaces,
} from "../goesAlong/hiddenFaces.ts";
import { shiftItemKeyframes } from "../keyframes/keyframes.ts";
import { setClipDuration } from "../times/clipDuration.ts";
import { shiftSpeedSegments, sliceSpeedSegments } from "../times/clipSpeed.ts";
import { hasLengthOf, sameLengthSec } from "../times/filmPart.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";
import { withRoomForMore } from "./canvasFormat.ts";
import { fitVideoOverlayBox, replaceMedia } from "./replaceMedia.ts";

/** What a tool has made of a clip's media. */
export interface NewVersion extends Reframing {
	clipId: string;
	version: number;
	path: string;
	/** What is known of it; photos may do without, unless they have another shape now. */
	info?: VideoInfo;
	/** Whether the timeline may go on showing the pictures that it has. */
	keepsPictures?: boolean;
	/** The only part of the clip's film that is in it. */
	part?: FilmPart;
	/** Points at the same people where that part shows them. */
	pointing?: ((face: PointedFace) => PointedFace) | undefined;
}

/** What comes back larger looks as it did. */
const sameShape = 0.01;

/**
 * Shows another version of a clip's media in its place. Cuts, crops and hidden faces stay where
 * they are, unless the version has another length or frame.
 */
export function adoptVersion(
	project: ProjectState,
	{
		clipId,
		version,
		path,
		info,
		keepsPictures,
		part,
		pointing,
		...reframing
	}: NewVersion,
): ProjectState {
	const before = findItem(project, clipId);
	if (!before) return project;
	const isOverlay = before.track === "videoOverlayClips";
	const isFilm = mediaKindOfPath(path) === "video";
	if (isFilm && info && isPicture(before.item))
		return withFilm(project, before.item, { version, path, info });
	const changed = changeItem(project, clipId, (item) => {
		const other = {
			...item,
			activeVersion: version,
			thumbnailVersion: keepsPictures ? item.thumbnailVersion : version,
			...(item.mediaOverlayPath && { mediaOverlayPath: path }),
			...(item.isImage && { imageSourcePath: path }),
		};
		if (!info) return other;
		const pointed = pointing ? withPointedFaces(other, pointing) : other;
		const framed = withFrame(pointed, info, reframing);
		const timed = isPicture(item)
			? framed
			: withLength({ ...framed, fps: info.fps }, info, part);
		if (croppedSourceAspect(timed) === croppedSourceAspect(item)) return timed;
		return isOverlay
			? fitVideoOverlayBox(timed, project)
			: fillingAsBefore(item, timed, canvasAspect(project));
	});
	const { item } = findItem(changed, clipId) ?? before;
	const { realWidth, realHeight } = info ?? {};
	// What lies around it now makes it no sharper.
	const isSharper = !isOverlay && !reframing.area;
	const adopted =
		!isSharper || !realWidth || !realHeight
			? changed
			: withRoomForMore(changed, before.item, {
					...item,
					sourceWidth: realWidth,
					sourceHeight: realHeight,
				});
	if (item.durationSec === before.item.durationSec) return adopted;
	if (isOverlay) {
		const { videoOverlayClips } = project;
		return {
			...adopted,
			videoOverlayClips: withoutOverlaps(
				videoOverlayClips,
				adopted.videoOverlayClips,
			),
		};
	}
	return followMainTrack(
		project,
		withMainTrack(adopted, adopted.videoClips),
		clipId,
	);
}

/** A photo begins to move: whoever was hidden in it is so from the first picture on. */
function withFilm(
	project: ProjectState,
	photo: TimelineItem,
	{ version, path, info }: { version: number; path: string; info: VideoInfo },
): ProjectState {
	const { clipId, label } = photo;
	const moving = replaceMedia(project, clipId, {
		version,
		path,
		label,
		fps: info.fps,
		durationSec: info.durationSec,
		width: info.realWidth,
		height: info.realHeight,
	});
	const faceBlurConfig = hasShapeOf(photo, info)
		? withPointedFaces(photo, (face) => ({ ...face, time: 0 })).faceBlurConfig
		: undefined;
	return changeItem(moving, clipId, (item) => ({
		...item,
		faceBlurConfig: faceBlurConfig ?? item.faceBlurConfig,
		isVideoOverlay: item.isVideoOverlay === undefined ? undefined : true,
	}));
}

const hasShapeOf = (item: TimelineItem, info: VideoInfo): boolean => {
	const before = item.sourceWidth / item.sourceHeight;
	return Math.abs(info.realWidth / info.realHeight / before - 1) < sameShape;
};

/** A version of another length is shown from its start to its end. */
function withLength(
	item: TimelineItem,
	{ durationSec }: VideoInfo,
	part: FilmPart | undefined,
): TimelineItem {
	if (part && hasLengthOf(part, durationSec))
		return withinPart(item, part, durationSec);
	const isSame =
		Math.abs(durationSec - item.contentDurationSec) <= sameLengthSec;
	if (isSame) return { ...item, contentDurationSec: durationSec };
	const segments = shiftSpeedSegments(item.speedSegments, -item.trimStartSec);
	const speedSegments = sliceSpeedSegments(segments, 0, durationSec);
	const last = speedSegments.at(-1);
	if (last) last.sourceEndSec = durationSec;
	const whole = {
		...item,
		contentDurationSec: durationSec,
		trimStartSec: 0,
		contentOffsetSec: 0,
		speedSegments,
	};
	const played = playedSecondsOf(whole, durationSec);
	const fitted = shiftItemKeyframes(setClipDuration(whole, played), 0);
	return withAllFacesHidden(fitted);
}

/** What another frame shows is seen whole, and so far from its sides as it is now. */
function withFrame(
	item: TimelineItem,
	info: VideoInfo,
	reframing: Reframing,
): TimelineItem {
	const { realWidth: sourceWidth, realHeight: sourceHeight } = info;
	if (!(sourceWidth > 0 && sourceHeight > 0)) return item;
	const { area } = reframing;
	const isSame = !area && hasShapeOf(item, info);
	const placed =
		isSame || area
			? withPointedFaces(item, (face) => ({
					...face,
					...reframed(face, face.time ?? 0, reframing),
				}))
			: withAllFacesHidden(item);
	// Photos that come back larger look as they did.
	if (isSame && isPicture(item)) return placed;
	const size = { sourceWidth, sourceHeight };
	if (isSame) return { ...placed, ...size };
	const canvasTransform = { ...item.canvasTransform, ...wholePicture };
	return { ...placed, ...size, canvasTransform };
}
