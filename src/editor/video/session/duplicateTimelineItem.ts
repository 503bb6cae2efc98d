import type { OrderedTaskQueue } from "../../../platform/orderedTaskQueue.ts";
import { findItem, type TrackName } from "../../../project/projectDocument.ts";
import type { IdSeries } from "../../../project/projectIds.ts";
import type { OpenProject } from "../film/openProject.ts";
import { copyClipMedia, withNewClipFolder } from "../media/clipFolders.ts";
import { canDuplicate, copyItem } from "../timeline/edits/copyItem.ts";

/** What an edit has added, while the picture may still follow. */
export interface NewItem {
	clipId: string;
	shown: Promise<void>;
}

const series: Record<TrackName, IdSeries> = {
	videoClips: "clip",
	textClips: "overlay",
	videoOverlayClips: "overlay",
	audioClips: "audio",
	filterClips: "filter",
	effectClips: "effect",
};

/**
 * Copies an item with its media, selects the copy and goes there. The media of many copies
 * come at the same time; they are added at their `turns`.
 */
export async function duplicateTimelineItem(
	session: OpenProject,
	clipId: string,
	turns: OrderedTaskQueue,
): Promise<NewItem | undefined> {
	const found = findItem(session.project.value, clipId);
	if (!found || !canDuplicate(found.track, found.item)) return undefined;
	const { track, item } = found;
	const { projectFolder } = session;
	const newId = session.takeId(series[track]);
	const copying =
		track === "videoClips" || item.isVideoOverlay
			? withNewClipFolder(projectFolder, newId, () =>
					copyClipMedia(projectFolder, item, newId),
				)
			: undefined;
	// A failure is told at its turn.
	copying?.catch(() => {});
	return turns.enqueueSerialTask(async () => {
		const mediaPath = await copying;
		session.copiedClips.push({ clipId: newId, from: clipId });
		const synced = session.edit(
			`duplicate ${item.overlayId ?? clipId}`,
			(project) => copyItem(project, clipId, newId, mediaPath),
		);
		session.selectTimelineItem(newId);
		const goThere = async () => {
			await synced;
			// Of many copies that were made at once, the last one is to be seen.
			if (session.selectedId.value === newId) await session.seekToItem(newId);
		};
		return { clipId: newId, shown: goThere() };
	});
}
