import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { editUi } from "../editUi.ts";
import type { Steps } from "../tools/toolbox.ts";
import type { EditorSession } from "./session/editorSession.ts";
import { isForClips } from "./tools/toolTree.ts";

// What the control bar and the keyboard do alike.

/** Straight from a tap or key, or the browser keeps the sound off. */
export function togglePlaying(
	session: EditorSession,
	options?: { loops: boolean },
): void {
	const { playback, toolbox } = session;
	const plays = !playback.isPlaying.value;
	// No frame lies over the film; an open tool still needs its item.
	if (plays && toolbox.open.value === undefined) {
		const { group } = toolbox;
		const opened = group.value;
		session.selectTimelineItem(undefined);
		// Whoever cuts goes on with the clip where the film stops.
		if (isForClips(opened)) group.value = opened;
	}
	void processUi(() => (plays ? playback.play(options) : playback.pause()));
}

/**
 * What undo and redo work on: the open tool's own steps, if it has any, else the film's.
 * Those wait while the film plays and while a tool is open with its own change.
 */
function stepsOf(session: EditorSession): Steps | undefined {
	const { playback, toolbox } = session;
	const isIdle = !playback.isPlaying.value && toolbox.open.value === undefined;
	return toolbox.steps.value ?? (isIdle ? session : undefined);
}

export const canUndo = (session: EditorSession) =>
	stepsOf(session)?.canUndo.value ?? false;

export const canRedo = (session: EditorSession) =>
	stepsOf(session)?.canRedo.value ?? false;

export function undo(session: EditorSession): void {
	if (!canUndo(session)) return;
	logAnalyticsEvent("ctlbar_undo_tap");
	void editUi(async () => stepsOf(session)?.undo());
}

export function redo(session: EditorSession): void {
	if (!canRedo(session)) return;
	logAnalyticsEvent("ctlbar_redo_tap");
	void editUi(async () => stepsOf(session)?.redo());
}
