import { handleProcessUiError } from "../../../app/processUi.ts";
import { increaseFps } from "../clipJobs/increaseFps.ts";
import type { ActionTool } from "./tool.ts";

/** Twice as many as this are about what a phone's screen shows. */
const mostFps = 31;

/** Has the server draw a picture between every two, so that movements flow. */
export const fpsIncrease: ActionTool = {
	name: "fpsIncrease",
	icon: "fpsIncrease",
	worksOn: ["video", "videoOverlay"],
	isEnabled: ({ selectedItem }) => (selectedItem?.fps ?? 0) < mostFps,
	run: async (session) => {
		const clipId = session.selectedId.value;
		if (clipId === undefined) return;
		// It runs beside the editing; only a failure is told.
		await increaseFps(session, { clipIds: [clipId] }).catch(
			handleProcessUiError,
		);
	},
};
