import { logAnalyticsEvent } from "../../../platform/analytics/logAnalyticsEvent.ts";
import type { EditorTool } from "../../tools/tool.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { videoClipAtTime } from "../timeline/mainTrack.ts";
import { selectionOf, toolsFor } from "./toolLists.ts";

/** What a tap on a tool or its key does. Without a selection it takes the clip under the playhead. */
export function startTool(session: EditorSession, tool: EditorTool): void {
	const { openTool, playback } = session;
	if (openTool.value !== undefined || !canStart(session, tool)) return;
	if (takesClipInSight(session, tool)) session.selectClipUnderPlayhead();
	logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
	if (playback.isPlaying.value) void playback.pause();
	if ("run" in tool) void tool.run(session);
	else openTool.value = tool.name;
}

const takesClipInSight = ({ selectedId }: EditorSession, tool: EditorTool) =>
	selectedId.value === undefined && !tool.worksUnselected;

/** Whether the tool can do something just now. */
export function canStart(session: EditorSession, tool: EditorTool): boolean {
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
