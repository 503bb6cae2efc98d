import { processUi } from "../../../app/processUi.ts";
import type { ActionTool } from "../../tools/tool.ts";
import { isToolAvailable } from "../session/toolAvailability.ts";

/** Takes the selected item away; the last clip of the film stays. */
export const deleteItem: ActionTool = {
	name: "deleteItem",
	icon: "deleteItem",
	keys: ["Delete", "Backspace"],
	isEnabled: ({ project, selectedId }) =>
		isToolAvailable("deleteItem", project.value, selectedId.value),
	run: async (session) => {
		const id = session.selectedId.value;
		if (id) await processUi(() => session.deleteTimelineItem(id));
	},
};
