import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import type { EditorSession } from "../session/editorSession.ts";
import type { EditorTool } from "./tool.ts";
import { selectionOf, toolsFor } from "./toolLists.ts";

/** What a tap on a tool or its key does. Without a selection it takes the clip under the playhead. */
export function startTool(session: EditorSession, tool: EditorTool): void {
	const { project, selectedId, openTool, playback } = session;
	if (openTool.value !== undefined) return;
	if (!selectedId.value && !tool.worksUnselected) {
		session.selectClipUnderPlayhead();
		// A photo has no sound and no speed: the bar now shows what it has.
		const selection = selectionOf(project.value, selectedId.value);
		if (!toolsFor(selection).includes(tool)) return;
	}
	if (tool.isEnabled?.(session) === false) return;
	logAnalyticsEvent("editor_tool_tap", { tool: tool.name });
	if (playback.isPlaying.value) void playback.pause();
	if ("run" in tool) void tool.run(session);
	else openTool.value = tool.name;
}
