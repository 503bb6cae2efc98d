import type { PanelTool } from "../tool.ts";
import { TextPanel } from "./TextPanel.tsx";

/** Other words, another style or font for the selected text. */
export const editText: PanelTool = {
	name: "editText",
	icon: "editText",
	editName: "text overlay",
	worksOn: ["text"],
	handles: "overlays",
	Panel: TextPanel,
};
