import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { startClipJob } from "../clipJobs/byServer/startClipJob.ts";
import type { ActionTool } from "./tool.ts";

/** Twice as many as this are about what a phone's screen shows. */
const mostFps = 31;

/** Has the server draw a picture between every two, so that movements flow. */
export const fpsIncrease: ActionTool = {
	name: "fpsIncrease",
	icon: "fpsIncrease",
	remoteFlag: "is_fps_increase",
	route: "/video/interpolate",
	worksOn: ["video", "videoOverlay"],
	isEnabled: ({ selectedItem }) => (selectedItem?.fps ?? 0) < mostFps,
	run: (session) =>
		startClipJob(session, {
			feature: "fpsIncrease",
			route: "/video/interpolate",
			options: {},
		}).catch(handleProcessUiError),
};
