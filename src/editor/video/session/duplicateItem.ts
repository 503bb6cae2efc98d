import { findItem, type TrackName } from "../../../project/projectDocument.ts";
import type { IdSeries } from "../../../project/projectIds.ts";
import { copyClipMedia, withNewClipFolder } from "../media/clipFolders.ts";
import {
	canDuplicate,
	duplicateItem,
} from "../timeline/edits/duplicateItem.ts";
import type { OpenProject } from "./openProject.ts";

const series: Record<TrackName, IdSeries> = {
	videoClips: "clip",
	textClips: "overlay",
	videoOverlayClips: "overlay",
	audioClips: "audio",
	filterClips: "filter",
	effectClips: "effect",
};

/** Copies an item with its media, selects the copy and goes there; gives its id. */
export async function duplicateTimelineItem(
	session: OpenProject,
	clipId: string,
): Promise<string | undefined> {
	const found = findItem(session.project.value, clipId);
	if (!found || !canDuplicate(found.track, found.item)) return undefined;
	const { track, item } = found;
	const { projectFolder } = session;
	const newId = session.takeId(series[track]);
	const mediaPath =
		track === "videoClips" || item.isVideoOverlay
			? await withNewClipFolder(projectFolder, newId, () =>
					copyClipMedia(projectFolder, item, newId),
				)
			: undefined;
	session.copiedClips.push({ clipId: newId, from: clipId });
	await session.edit(`duplicate ${item.overlayId ?? clipId}`, (project) =>
		duplicateItem(project, clipId, newId, mediaPath),
	);
	session.selectTimelineItem(newId);
	await session.seekToItem(newId);
	return newId;
}
