import { useEffect } from "react";
import { formatMinutesSeconds } from "../../ui/formatMinutesSeconds.ts";
import { layers } from "../../ui/overlay/layerStack.ts";
import { say } from "../../ui/overlay/said.ts";
import { useLayer } from "../../ui/overlay/useLayer.ts";
import { redo, togglePlaying, undo } from "./playAndUndo.ts";
import type { EditorSession } from "./session/editorSession.ts";
import { selectionOf } from "./tools/selection.ts";
import { startTool } from "./tools/startTool.ts";
import { toolsFor } from "./tools/toolTree.ts";

type Command = (session: EditorSession) => void;

const commands: Record<string, Command> = {
	" ": togglePlaying,
	"mod+z": undo,
	"mod+shift+z": redo,
	"mod+y": redo,
	ArrowLeft: (session) => step(session, -1),
	ArrowRight: (session) => step(session, 1),
	PageUp: (session) => goTo(session, session.playback.playhead.value + 1),
	PageDown: (session) => goTo(session, session.playback.playhead.value - 1),
	Home: (session) => goTo(session, 0),
	End: (session) => goTo(session, session.durationSec),
};

/** The keyboard's way to what the bars offer, while the editor is on top. */
export function useEditorKeys(session: EditorSession): void {
	const layer = useLayer();
	useEffect(() => {
		const press = (event: KeyboardEvent) => {
			// An open tool or group of tools is a part of the editor.
			const top = layers.open.findLast(
				({ options }) => options.kind !== "panel",
			);
			if (top !== layer || event.defaultPrevented || event.isComposing) return;
			if (isForFocused(event)) return;
			const command = commandOf(session, keyOf(event));
			if (!command) return;
			event.preventDefault();
			command(session);
		};
		window.addEventListener("keydown", press);
		window.addEventListener("click", forgetClickedButton);
		return () => {
			window.removeEventListener("keydown", press);
			window.removeEventListener("click", forgetClickedButton);
		};
	}, [session, layer]);
}

function commandOf(session: EditorSession, key: string): Command | undefined {
	const { project, selectedId } = session;
	const tools = toolsFor(selectionOf(project.value, selectedId.value));
	const tool = tools.find(({ keys }) => keys?.includes(key));
	return tool ? () => startTool(session, tool) : commands[key];
}

function keyOf({ key, ctrlKey, metaKey, shiftKey, altKey }: KeyboardEvent) {
	const letter = key.length === 1 ? key.toLowerCase() : key;
	return [
		ctrlKey || metaKey ? "mod+" : "",
		altKey ? "alt+" : "",
		shiftKey ? "shift+" : "",
		letter,
	].join("");
}

/** Fields keep all their keys, sliders and buttons those that move or press them. */
function isForFocused({ target, key }: KeyboardEvent): boolean {
	const element = target as Element;
	if (element.matches("[type=range], [role=slider]"))
		return /^(Arrow|Page|Home|End)/.test(key);
	return (
		element.matches("input, textarea, select, [contenteditable]") ||
		((key === " " || key === "Enter") && element.matches("button"))
	);
}

/** Otherwise the space bar would press the last button again instead of playing. */
function forgetClickedButton({ detail }: MouseEvent): void {
	const isPointer = detail > 0;
	const focused = document.activeElement;
	if (isPointer && focused instanceof HTMLButtonElement) focused.blur();
}

/** One picture on or back. */
function step(session: EditorSession, frames: number): void {
	const { playback, project } = session;
	const fps = project.value.videoClips[0]?.fps || 30;
	if (playback.isPlaying.value) void playback.pause();
	void playback.goTo(playback.playhead.value + frames / fps);
}

function goTo({ playback, durationSec }: EditorSession, seconds: number): void {
	const to = Math.max(0, Math.min(seconds, durationSec));
	if (playback.isPlaying.value) void playback.pause();
	void playback.goTo(to);
	say(formatMinutesSeconds(to));
}
