import { appStrings } from "../../../../l10n/appStrings.ts";
import type { PanelTool } from "../tool.ts";
import { ClipWork } from "./clipWork.tsx";

const route = "/video/enhance";

/** Has the server make a clip clear: a film without noise and in good light, a photo sharp. */
export const enhance: PanelTool = {
	name: "enhance",
	icon: "enhance2",
	caption: () => appStrings.enhance,
	remoteFlag: "is_enhance",
	route,
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	Panel: () => (
		<ClipWork feature="enhance" ofFilm={route} ofPhoto="/image/enhance" />
	),
};
