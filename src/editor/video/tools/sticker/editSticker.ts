import type { PanelTool } from "../tool.ts";
import { addSticker } from "./addSticker.ts";

/** Another sticker in place of the selected one. */
export const editSticker: PanelTool = {
	...addSticker,
	name: "editSticker",
	icon: "replaceItem",
	worksOn: ["sticker"],
};
