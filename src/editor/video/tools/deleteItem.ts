import { editUi } from "../../editUi.ts";
import type { ActionTool } from "./tool.ts";

/** Takes the selected item away; the last clip of the film stays. */
export const deleteItem: ActionTool = {
	name: "deleteItem",
	icon: "deleteItem",
	keys: ["Delete", "Backspace"],
	isEnabled: ({ project, selectedId }) => {
		const { videoClips } = project.value;
		const [first, ...others] = videoClips;
		// Without a selection it is a clip that is meant.
		const isClip = [undefined, first?.clipId].includes(selectedId.value);
		return others.length > 0 || !isClip;
	},
	run: async (session) => {
		// Whoever has just cut a clip means the piece, not all of it.
		await session.whenCut();
		const id = session.selectedId.value;
		if (id) await editUi(() => session.deleteTimelineItem(id));
	},
};
