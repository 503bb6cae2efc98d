import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { deNoiseAudio } from "../../clipJobs/byPhone/deNoiseAudio.ts";
import type { ActionTool } from "../tool.ts";

/** Leaves of a clip's sound what voices say. */
export const deNoise: ActionTool = {
	name: "deNoise",
	icon: "deNoise",
	worksOn: ["video", "videoOverlay"],
	makesVersion: true,
	run: async (session) => {
		const clipId = session.selectedId.value;
		if (clipId === undefined) return;
		// It runs beside the editing; only a failure is told.
		await deNoiseAudio(session, { clipIds: [clipId] }).catch(
			handleProcessUiError,
		);
	},
};
