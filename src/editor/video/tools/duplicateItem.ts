import { areCaptions } from "../../../project/captions.ts";
import { editUi } from "../../editUi.ts";
import type { ActionTool } from "./tool.ts";

export const duplicateItem: ActionTool = {
	name: "duplicateItem",
	icon: "duplicateItem",
	keys: ["mod+d"],
	// Nobody says anything twice.
	isEnabled: ({ selectedItem }) => !(selectedItem && areCaptions(selectedItem)),
	run: async (session) => {
		const id = session.selectedId.value;
		if (id) await editUi(() => session.duplicateTimelineItem(id));
	},
};
