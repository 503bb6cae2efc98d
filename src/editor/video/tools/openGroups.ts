import type { EditorSession } from "../session/editorSession.ts";
import { selectionOf } from "./selection.ts";
import { startTool } from "./startTool.ts";
import {
	barEntries,
	groupAround,
	hasOwnTools,
	isForClips,
	type ToolGroupName,
	toolGroupOf,
	toolGroupOfTracks,
	toolGroupsOfTracks,
} from "./toolTree.ts";

/** Opens and closes the bar's groups with what the user turns to, until the result is called. */
export function followWithToolGroups(session: EditorSession): () => void {
	const { selectedId, focusedGroup, project, toolbox, playback } = session;
	const { group } = toolbox;
	const endings = [
		playback.isPlaying.listen(() => {
			const isFree = selectedId.value === undefined && !toolbox.open.value;
			if (playback.isPlaying.value || !isFree || !isForClips(group.value))
				return;
			const opened = group.value;
			session.selectClipUnderPlayhead();
			group.value = opened;
		}),
		selectedId.listen(() => {
			const opened = toolGroupOf(selectionOf(project.value, selectedId.value));
			if (opened) group.value = opened;
			else if (group.value === "editGroup") group.value = undefined;
		}),
		focusedGroup.listen(() => {
			const focused = focusedGroup.value;
			const opened = focused && toolGroupOfTracks[focused];
			if (opened) group.value = opened;
			else if (!focused && toolGroupsOfTracks.has(group.value))
				group.value = undefined;
		}),
	];
	return () => {
		for (const end of endings) end();
	};
}

/**
 * Opens a group of the bar. Those for clips take the one under the playhead: one sees what
 * they will change.
 */
export function openToolGroup(
	session: EditorSession,
	name: ToolGroupName,
): void {
	const { toolbox, focusedGroup } = session;
	toolbox.leave();
	if (isForClips(name)) {
		focusedGroup.value = undefined;
		session.selectClipUnderPlayhead();
	}
	toolbox.group.value = name;
}

/** A tool that is alone in the open group needs no tap of its own. */
export function startOnlyTool(session: EditorSession): void {
	const [tool, ...others] = barEntries("nothing", session.toolbox.group.value);
	if (tool && !others.length && !("tools" in tool)) startTool(session, tool);
}

/** One step back in the bar: from an item's own tools to its group's, from those to all groups. */
export function leaveToolGroup(session: EditorSession): void {
	const { selectedId, focusedGroup, project, toolbox } = session;
	toolbox.leave();
	const selection = selectionOf(project.value, selectedId.value);
	if (hasOwnTools(selection)) {
		session.selectTimelineItem(undefined);
		return;
	}
	const { group } = toolbox;
	const around = groupAround(group.value, selectedId.value !== undefined);
	// All groups are for the film again, not for one of its clips.
	if (!around) session.selectTimelineItem(undefined);
	focusedGroup.value = undefined;
	group.value = around;
}
