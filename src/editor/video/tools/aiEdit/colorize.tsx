import { longestAskedSec } from "../../clipJobs/byServer/longestAskedSec.ts";
import type { PanelTool } from "../tool.ts";
import { ClipWork } from "./clipWork.tsx";

const route = "/video/colorize";

/** Gives a black-and-white film or photo its colours. */
export const colorize: PanelTool = {
	name: "colorize",
	icon: "colorize",
	remoteFlag: "is_colorize",
	route,
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	makesVersion: true,
	Panel: () => (
		<ClipWork
			feature="colorize"
			ofFilm={route}
			ofPhoto="/image/colorize"
			longestSec={longestAskedSec}
		/>
	),
};
