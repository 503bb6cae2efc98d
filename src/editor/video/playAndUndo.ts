import { logAnalyticsEvent } from "../../platform/analytics/logAnalyticsEvent.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { editUi } from "../editUi.ts";
import type { EditorSession } from "./session/editorSession.ts";

// What the control bar and the keyboard do alike.

/** Straight from a tap or key, or the browser keeps the sound off. */
export function togglePlaying(session: EditorSession): void {
	const { playback, toolbox } = session;
	const plays = !playback.isPlaying.value;
	// No frame lies over the film; an open tool still needs its item.
	if (plays && toolbox.open.value === undefined)
		session.selectTimelineItem(undefined);
	void processUi(() => (plays ? playback.play() : playback.pause()));
}

/** Steps wait while the film plays, and while a tool is open with its own change. */
const isIdle = ({ playback, toolbox }: EditorSession) =>
	!playback.isPlaying.value && toolbox.open.value === undefined;

export const canUndo = (session: EditorSession) =>
	session.canUndo.value && isIdle(session);

export const canRedo = (session: EditorSession) =>
	session.canRedo.value && isIdle(session);

export function undo(session: EditorSession): void {
	if (!canUndo(session)) return;
	logAnalyticsEvent("ctlbar_undo_tap");
	void editUi(() => session.undo());
}

export function redo(session: EditorSession): void {
	if (!canRedo(session)) return;
	logAnalyticsEvent("ctlbar_redo_tap");
	void editUi(() => session.redo());
}
