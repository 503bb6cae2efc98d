import type { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import {
	clipVersionFolder,
	whileArriving,
} from "../../../project/clips/clipFiles.ts";
import {
	newTimelineItem,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import type { OpenProject } from "../film/openProject.ts";
import { withNewClipFolder } from "../media/clipFolders.ts";
import {
	nameOf,
	type PickedMedia,
	prepareClipMedia,
} from "../media/clipMedia.ts";
import { photoSec } from "../media/mainClip.ts";
import { type LeftOut, storeMainClips } from "../media/storeMainClips.ts";
import { besideOthers } from "../timeline/canvas/besideOthers.ts";
import { withRoomFor } from "../timeline/edits/canvasFormat.ts";
import {
	fitVideoOverlayBox,
	longestPhotoSec,
	photoFps,
} from "../timeline/edits/replaceMedia.ts";
import { withMoreClips } from "../timeline/goesAlong/filmEnd.ts";
import { firstFreeTrackRow } from "../timeline/tracks/lanes.ts";
import { overlayStartSec } from "../timeline/tracks/overlayStart.ts";
import { editAnyway } from "./editAnyway.ts";

/**
 * Adds videos and photos at the end of the main track as one undo step, goes there, and
 * gives their ids; fails when none can be used. The files are prepared at once, but wait
 * for their turn to be added.
 */
export async function addMainClips(
	session: OpenProject,
	picked: readonly PickedMedia[],
	turns: OrderedTaskQueue,
	onLeftOut?: LeftOut,
	onStored?: (count: number) => void,
): Promise<string[]> {
	let reason: unknown;
	const { projectFolder, engine } = session;
	const newClips = picked.map((media) => ({
		clipId: session.takeId("clip"),
		media,
	}));
	const folders = newClips.map(({ clipId }) =>
		clipVersionFolder(clipId, 0, projectFolder),
	);
	const storing = storeMainClips(
		projectFolder,
		engine,
		newClips,
		(error) => {
			reason ??= error;
			onLeftOut?.(error);
		},
		onStored,
	);
	// A failure is told at its turn.
	storing.catch(() => {});
	const add = async () => {
		const clips = await storing;
		const [first, ...others] = clips;
		if (!first) throw reason;
		await editAnyway(session, undefined, (project) =>
			withMoreClips(withRoomFor(project, clips), clips),
		);
		const ids = clips.map(({ clipId }) => clipId);
		// Converting takes a while: the user does something else by now.
		const isBusy = session.isTrying || session.playback.isPlaying.value;
		if (isBusy || session.closed.aborted) return ids;
		const { videoClips } = session.project.value;
		const isSelected = ({ clipId }: TimelineItem) =>
			clipId === session.selectedId.value;
		if (first.isImage && !others.length)
			session.selectTimelineItem(first.clipId);
		// Tools shall mean the clip that is seen now, not the one selected before.
		else if (videoClips.some(isSelected)) session.selectTimelineItem(undefined);
		await session.seekToItem(first.clipId);
		return ids;
	};
	return whileArriving(folders, () => turns.enqueueSerialTask(add));
}

/** Lays a video or photo over the main track at the playhead; gives its id. */
export async function addMediaOverlay(
	session: OpenProject,
	picked: PickedMedia,
): Promise<string> {
	const clipId = session.takeId("overlay");
	const folder = clipVersionFolder(clipId, 0, session.projectFolder);
	await whileArriving([folder], () =>
		addOverlay(session, clipId, folder, picked),
	);
	return clipId;
}

async function addOverlay(
	session: OpenProject,
	clipId: string,
	folder: string,
	picked: PickedMedia,
): Promise<void> {
	const { view, projectFolder, engine } = session;
	const { path, isImage, info } = await withNewClipFolder(
		projectFolder,
		clipId,
		() => prepareClipMedia(folder, picked, engine),
	);
	const durationSec = isImage ? photoSec : info.durationSec;
	const startSec = overlayStartSec(view, session.project.value, durationSec);
	void session.playback.seek(startSec);
	const overlay = newTimelineItem({
		clipId,
		overlayId: clipId,
		label: nameOf(picked).replace(/(?<=.)\..*/, ""),
		startSec,
		durationSec,
		contentDurationSec: isImage ? longestPhotoSec : durationSec,
		fps: isImage ? photoFps : info.fps,
		sourceWidth: info.realWidth,
		sourceHeight: info.realHeight,
		box: { posX: 0.25, posY: 0.25, sizeW: 0.3, sizeH: 0.3, rotation: 0 },
		mediaOverlayPath: path,
		isVideoOverlay: !isImage,
	});
	await editAnyway(session, undefined, (project) => {
		const { videoOverlayClips } = project;
		const span = [startSec, startSec + durationSec] as const;
		const placed = {
			...overlay,
			box: besideOthers(
				fitVideoOverlayBox(overlay, project).box,
				videoOverlayClips,
				span,
				true,
			),
			rowIndex: firstFreeTrackRow(videoOverlayClips, ...span),
		};
		return { ...project, videoOverlayClips: [...videoOverlayClips, placed] };
	});
}
