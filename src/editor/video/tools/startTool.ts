import { appStrings } from "../../../l10n/appStrings.ts";
import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { isAtServer } from "../clipJobs/isAtServer.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { videoClipAtTime } from "../timeline/tracks/mainTrack.ts";
import { selectionOf } from "./selection.ts";
import type { VideoTool } from "./tool.ts";
import { findTool, toolsFor } from "./toolTree.ts";

/** What a tap on a tool or its key does. Without a selection it takes the clip under the playhead. */
export function startTool(session: EditorSession, tool: VideoTool): void {
	const { toolbox, playback } = session;
	if (!canStart(session, tool)) return;
	if (takesClipInSight(session, tool)) {
		const { group } = toolbox;
		const opened = group.value;
		session.selectClipUnderPlayhead();
		// Whoever leaves the tool finds the group that they came from.
		group.value = opened;
	}
	const { projectFolder, selectedId } = session;
	if (tool.makesVersion && isAtServer(projectFolder, selectedId.value)) {
		void showErrorToast(appStrings.clipIsWorkedOn);
		return;
	}
	logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
	if (playback.isPlaying.value) void playback.pause();
	if ("Panel" in tool) toolbox.toggle(tool);
	else {
		toolbox.leave();
		void tool.run(session);
	}
}

/** For whoever comes into the editor for one tool. */
export function startToolNamed(session: EditorSession, name: string): void {
	const found = findTool(name);
	if (!found) return;
	session.toolbox.group.value = found.group;
	startTool(session, found.tool);
}

const takesClipInSight = ({ selectedId }: EditorSession, tool: VideoTool) =>
	selectedId.value === undefined && !tool.worksUnselected;

/** Whether the tool can do something just now. */
export function canStart(session: EditorSession, tool: VideoTool): boolean {
	if (takesClipInSight(session, tool)) {
		const project = session.project.value;
		const { playhead } = session.playback;
		const clip = videoClipAtTime(project.videoClips, playhead.value);
		// A photo has no sound and no speed.
		const tools = clip && toolsFor(selectionOf(project, clip.clipId));
		if (!tools?.includes(tool)) return false;
	}
	return tool.isEnabled?.(session) ?? true;
}
