import { appStrings } from "../../../../l10n/appStrings.ts";
import type { PanelTool } from "../tool.ts";
import { EraseFromFilm } from "./EraseFromFilm.tsx";

/** Takes a thing away from a part of a clip. */
export const eraser: PanelTool = {
	name: "eraser",
	icon: "inpaint",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	paidAs: "eraser",
	isolatesItem: true,
	hidesTimeline: true,
	Panel: () => <EraseFromFilm tool="eraser" title={appStrings.eraser} />,
};

/** The same for lines of text, which it finds. */
export const textEraser: PanelTool = {
	name: "textEraser",
	icon: "inpaintOverlays",
	remoteFlag: "inpaint_overlays",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	paidAs: "textEraser",
	isolatesItem: true,
	hidesTimeline: true,
	Panel: () => (
		<EraseFromFilm tool="textEraser" title={appStrings.textEraser} />
	),
};
