import type { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import { clipVersionFolder } from "../../project/clips/clipFiles.ts";
import { newTimelineItem } from "../../project/timelineItem.ts";
import { firstFreeTrackRow } from "../timeline/lanes.ts";
import { withMainTrack } from "../timeline/mainTrack.ts";
import {
	fitVideoOverlayBox,
	longestPhotoSec,
} from "../timeline/replaceMedia.ts";
import { roundToPixel } from "../timeline/snapping.ts";
import { withNewClipFolder } from "./clipFolders.ts";
import { nameOf, type PickedMedia, prepareClipMedia } from "./clipMedia.ts";
import { mainClipLabel, newMainClip, photoSec } from "./mainClip.ts";
import type { OpenProject } from "./openProject.ts";

async function storeMedia(
	session: OpenProject,
	clipId: string,
	picked: PickedMedia,
) {
	const { projectFolder, engine } = session;
	return withNewClipFolder(projectFolder, clipId, () =>
		prepareClipMedia(
			clipVersionFolder(clipId, 0, projectFolder),
			picked,
			engine,
		),
	);
}

/**
 * Adds a video or photo at the end of the main track and goes there; gives its id. Its
 * file is prepared at once, but it waits for its turn to be added.
 */
export async function addMainClip(
	session: OpenProject,
	picked: PickedMedia,
	turns: OrderedTaskQueue,
): Promise<string> {
	const clipId = session.takeId("clip");
	const storing = storeMedia(session, clipId, picked);
	// A failure is told at its turn.
	storing.catch(() => {});
	return turns.enqueueSerialTask(async () => {
		const media = await storing;
		const clip = newMainClip(clipId, mainClipLabel(clipId), media);
		await session.edit(undefined, (project) =>
			withMainTrack(project, [...project.videoClips, clip]),
		);
		if (media.isImage) session.selectTimelineItem(clipId);
		await session.seekToItem(clipId);
		return clipId;
	});
}

/** Lays a video or photo over the main track at the playhead; gives its id. */
export async function addMediaOverlay(
	session: OpenProject,
	picked: PickedMedia,
): Promise<string> {
	const { playheadSec, pixelsPerSecond } = session.view;
	const startSec = roundToPixel(playheadSec, pixelsPerSecond);
	void session.playback.seek(startSec);
	const clipId = session.takeId("overlay");
	const { path, isImage, info } = await storeMedia(session, clipId, picked);
	const durationSec = isImage ? photoSec : info.durationSec;
	const overlay = newTimelineItem({
		clipId,
		overlayId: clipId,
		label: nameOf(picked).replace(/(?<=.)\..*/, ""),
		...{ startSec, durationSec },
		contentDurationSec: isImage ? longestPhotoSec : durationSec,
		fps: isImage ? 30 : info.fps,
		sourceWidth: info.realWidth,
		sourceHeight: info.realHeight,
		box: { posX: 0.25, posY: 0.25, sizeW: 0.3, sizeH: 0.3, rotation: 0 },
		mediaOverlayPath: path,
		isVideoOverlay: !isImage,
	});
	await session.edit(undefined, (project) => {
		const { videoOverlayClips } = project;
		const endSec = startSec + durationSec;
		const rowIndex = firstFreeTrackRow(videoOverlayClips, startSec, endSec);
		const placed = { ...fitVideoOverlayBox(overlay, project), rowIndex };
		return { ...project, videoOverlayClips: [...videoOverlayClips, placed] };
	});
	return clipId;
}
