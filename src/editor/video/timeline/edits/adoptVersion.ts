import { wholePicture } from "../../../../../engine/render/placement.ts";
import { playedSecondsOf } from "../../../../../engine/render/timeMap.ts";
import type { FilmPart } from "../../../../jobs/appJob.ts";
import { mediaKindOfPath } from "../../../../media/view/mediaKind.ts";
import type { VideoInfo } from "../../../../project/clips/videoInfo.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { setClipDuration } from "../clipDuration.ts";
import { shiftSpeedSegments, sliceSpeedSegments } from "../clipSpeed.ts";
import { hasLengthOf, sameLengthSec, withinPart } from "../filmPart.ts";
import { withFacesHiddenThroughout } from "../hiddenFaces.ts";
import { shiftItemKeyframes } from "../keyframes/keyframes.ts";
import { followMainTrack } from "../linkedItems.ts";
import { withMainTrack } from "../mainTrack.ts";
import { fitVideoOverlayBox, replaceMedia } from "./replaceMedia.ts";

/** What a tool has made of a clip's media. */
export interface NewVersion {
	clipId: string;
	version: number;
	path: string;
	/** What is known of it; photos may do without, unless they have another shape now. */
	info?: VideoInfo;
	/** Whether the timeline may go on showing the pictures that it has. */
	keepsPictures?: boolean;
	/** The only part of the clip's film that is in it. */
	part?: FilmPart;
}

/** Photos that come back larger look as they did. */
const sameShape = 0.01;

/** Whether an item shows a photo, on the main track or over it. */
export const isPicture = (item: TimelineItem): boolean =>
	item.isImage || item.isVideoOverlay === false;

/**
 * Shows another version of a clip's media in its place. Cuts and crops stay where they
 * are, unless the version has another length or size.
 */
export function adoptVersion(
	project: ProjectState,
	{ clipId, version, path, info, keepsPictures, part }: NewVersion,
): ProjectState {
	const before = findItem(project, clipId);
	if (!before) return project;
	const isOverlay = before.track === "videoOverlayClips";
	const isFilm = mediaKindOfPath(path) === "video";
	if (isFilm && info && isPicture(before.item))
		return withFilm(project, before.item, { version, path, info });
	const adopted = changeItem(project, clipId, (item) => {
		const changed = {
			...item,
			activeVersion: version,
			thumbnailVersion: keepsPictures ? item.thumbnailVersion : version,
			...(item.mediaOverlayPath && { mediaOverlayPath: path }),
		};
		const fitted = isPicture(item)
			? withShape(
					item.isImage ? { ...changed, imageSourcePath: path } : changed,
					info,
				)
			: info
				? withSize(withLength({ ...changed, fps: info.fps }, info, part), info)
				: changed;
		const hasNewShape =
			fitted.sourceWidth !== item.sourceWidth ||
			fitted.sourceHeight !== item.sourceHeight;
		return isOverlay && hasNewShape
			? fitVideoOverlayBox(fitted, project)
			: fitted;
	});
	const after = findItem(adopted, clipId);
	if (isOverlay || after?.item.durationSec === before.item.durationSec)
		return adopted;
	return followMainTrack(
		project,
		withMainTrack(adopted, adopted.videoClips),
		clipId,
	);
}

/** A photo begins to move. */
function withFilm(
	project: ProjectState,
	{ clipId, label }: TimelineItem,
	{ version, path, info }: { version: number; path: string; info: VideoInfo },
): ProjectState {
	const moving = replaceMedia(project, clipId, {
		version,
		path,
		label,
		fps: info.fps,
		durationSec: info.durationSec,
		width: info.realWidth,
		height: info.realHeight,
	});
	return changeItem(moving, clipId, (item) =>
		item.isVideoOverlay === undefined
			? item
			: { ...item, isVideoOverlay: true },
	);
}

function withShape(photo: TimelineItem, info?: VideoInfo): TimelineItem {
	if (!info) return photo;
	const before = photo.sourceWidth / photo.sourceHeight;
	const isSame =
		Math.abs(info.realWidth / info.realHeight / before - 1) < sameShape;
	return isSame ? photo : withSize(photo, info);
}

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
	return withFacesHiddenThroughout(fitted);
}

function withSize(item: TimelineItem, info: VideoInfo): TimelineItem {
	const { realWidth: sourceWidth, realHeight: sourceHeight } = info;
	const isSame =
		sourceWidth === item.sourceWidth && sourceHeight === item.sourceHeight;
	if (isSame || !(sourceWidth > 0 && sourceHeight > 0)) return item;
	const canvasTransform = { ...item.canvasTransform, ...wholePicture };
	return { ...item, sourceWidth, sourceHeight, canvasTransform };
}
