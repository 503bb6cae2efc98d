import type { EditorSession } from "../session/editorSession.ts";
import { selectionOf } from "./selection.ts";
import {
	groupAround,
	hasOwnTools,
	toolGroupOf,
	toolGroupOfTracks,
	toolGroupsOfTracks,
} from "./toolTree.ts";

/** Opens and closes the bar's groups with what the user turns to, until the result is called. */
export function followWithToolGroups(session: EditorSession): () => void {
	const { selectedId, focusedGroup, project, toolbox } = session;
	const { group } = toolbox;
	const endings = [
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
	// All groups are for the film again, not for what lies over it.
	if (!around && selection.endsWith("Overlay"))
		session.selectTimelineItem(undefined);
	focusedGroup.value = undefined;
	group.value = around;
}
