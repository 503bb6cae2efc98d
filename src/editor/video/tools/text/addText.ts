import type { PanelTool } from "../tool.ts";
import { TextPanel } from "./TextPanel.tsx";

/** Words on the film, in motion. */
export const addText: PanelTool = {
	name: "addText",
	icon: "addText",
	keys: ["t"],
	editName: "text overlay",
	worksUnselected: true,
	handles: "overlays",
	Panel: TextPanel,
};
