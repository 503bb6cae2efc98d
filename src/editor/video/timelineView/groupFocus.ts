import { appStrings } from "../../../l10n/appStrings.ts";
import { findItem } from "../../../project/projectDocument.ts";
import { showOverlayPanel } from "../../../ui/overlay/overlayPanel.ts";
import type { EditorSession } from "../session/editorSession.ts";
import {
	type TrackGroup,
	trackGroupNames,
	trackGroups,
} from "../timeline/tracks/trackGroups.ts";

function isMainClip(session: EditorSession, clipId?: string): boolean {
	const { videoClips } = session.project.value;
	return videoClips.some((clip) => clip.clipId === clipId);
}

/** Unfolds a group into its lanes; what was selected on the main track no longer is. */
function focusTrackGroup(session: EditorSession, group: TrackGroup): void {
	session.focusedGroup.value = group;
	if (isMainClip(session, session.selectedId.value))
		session.selectTimelineItem(undefined);
}

/** A tap on a group's icon or on the empty part of its row. */
export function toggleTrackGroupFocus(
	session: EditorSession,
	group: TrackGroup,
): void {
	if (session.toolbox.open.value) return;
	if (session.focusedGroup.value === group) {
		session.focusedGroup.value = undefined;
		session.selectTimelineItem(undefined);
	} else focusTrackGroup(session, group);
}

/** Whether the open tool works on the item that it was opened for, and on no other. */
export function isToolForItem({ toolbox }: EditorSession): boolean {
	const tool = toolbox.open.value;
	const isForFilm = tool?.worksUnselected && tool.handles === "everything";
	return tool !== undefined && !isForFilm;
}

/** A tap on an item selects it and unfolds its group; a second one lets it go. */
export function toggleItemSelection(
	session: EditorSession,
	clipId: string,
): void {
	const { selectedId, focusedGroup, toolbox } = session;
	if (isToolForItem(session)) {
		// A panel that decides by itself drops only what nobody has chosen.
		const isLost =
			toolbox.isChanged.value &&
			!toolbox.isKeptOnLeave &&
			!toolbox.keepsOnLeave;
		if (toolbox.leave() && isLost)
			showOverlayPanel(appStrings.onlyConfirmedStays, {
				id: "unconfirmed",
				displayTime: 3000,
				offset: 56,
			});
	}
	if (selectedId.value === clipId) {
		session.selectTimelineItem(undefined);
		if (focusedGroup.value === "videoOverlay") focusedGroup.value = undefined;
		return;
	}
	const track = findItem(session.project.value, clipId)?.track;
	const group = trackGroupNames.find((name) => trackGroups[name] === track);
	if (group) focusTrackGroup(session, group);
	session.selectTimelineItem(clipId);
}
