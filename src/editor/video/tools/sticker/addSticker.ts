import type { PanelTool } from "../tool.ts";
import { StickerPanel } from "./StickerPanel.tsx";

/** Drawings that lie over the film, most of them in motion. */
export const addSticker: PanelTool = {
	name: "addSticker",
	icon: "addSticker",
	editName: "sticker",
	worksUnselected: true,
	handles: "overlays",
	Panel: StickerPanel,
};
