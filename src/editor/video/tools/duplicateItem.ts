import { editUi } from "../../editUi.ts";
import type { ActionTool } from "./tool.ts";

export const duplicateItem: ActionTool = {
	name: "duplicateItem",
	icon: "duplicateItem",
	keys: ["mod+d"],
	run: async (session) => {
		const id = session.selectedId.value;
		if (id) await editUi(() => session.duplicateTimelineItem(id));
	},
};
