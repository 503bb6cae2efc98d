import type { PanelTool } from "../tool.ts";
import { TextPanel } from "./TextPanel.tsx";
import { hasWords } from "./textTrial.ts";

/** Other words, another style or font for the selected text. */
export const editText: PanelTool = {
	name: "editText",
	icon: "editText",
	editName: "text overlay",
	worksOn: ["text"],
	keepsOnLeave: hasWords,
	handles: "overlays",
	Panel: TextPanel,
};
