import { findItem } from "../../../project/projectDocument.ts";
import type { OpenProject } from "../film/openProject.ts";
import { copyClipMedia, withNewClipFolder } from "../media/clipFolders.ts";
import { cutAtPlayhead, splitItem } from "../timeline/edits/splitItem.ts";
import type { NewItem } from "./duplicateTimelineItem.ts";

const labels: Record<string, string> = {
	audioClips: "split audio ",
	videoOverlayClips: "split overlay ",
};

/**
 * Cuts the selected sound or overlay, else the main clip, at the playhead. The second
 * piece gets media of its own, so that work on one piece never touches the other.
 * Nothing happens where there is nothing to cut.
 */
export async function splitAtPlayhead(
	session: OpenProject,
): Promise<NewItem | undefined> {
	const { selectedId, view, projectFolder } = session;
	const cut = cutAtPlayhead(session.project.value, selectedId.value, view);
	const found = cut && findItem(session.project.value, cut.clipId);
	if (!found) return undefined;
	const { track, item } = found;
	const isOverlay = track === "videoOverlayClips";
	const newId = session.takeId(isOverlay ? "overlay" : "clip");
	const hasMedia = isOverlay ? item.isVideoOverlay : track === "videoClips";
	const mediaPath = hasMedia
		? await withNewClipFolder(projectFolder, newId, () =>
				copyClipMedia(projectFolder, item, newId),
			)
		: undefined;
	session.copiedClips.push({ clipId: newId, from: item.clipId });
	const shown = session.edit(
		`${labels[track] ?? "split "}${cut.clipId} -> ${newId}`,
		(project) => splitItem(project, cut, { clipId: newId, mediaPath }),
	);
	// The next cut is mostly further on. An overlay's pieces are selected as the playhead comes there.
	if (!isOverlay) session.selectTimelineItem(newId);
	return { clipId: newId, shown };
}
