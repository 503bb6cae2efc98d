import { creditsFor } from "../../../../protocol/jobs.ts";
import { agreeToPrice } from "../../../account/agreeToPrice.ts";
import { CloudOfflineError } from "../../../backend/storage/cloudStorage.ts";
import { clipVersionFolder } from "../../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	loadVideoInfo,
} from "../../../project/clips/videoInfo.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { increaseFps } from "../clipJobs/increaseFps.ts";
import type { ActionTool } from "./tool.ts";

/** Twice as many as this are about what a phone's screen shows. */
const mostFps = 31;

/** Has the server draw a picture between every two, so that movements flow. */
export const fpsIncrease: ActionTool = {
	name: "fpsIncrease",
	icon: "fpsIncrease",
	remoteFlag: "is_fps_increase",
	worksOn: ["video", "videoOverlay"],
	isEnabled: ({ selectedItem }) => (selectedItem?.fps ?? 0) < mostFps,
	run: async (session) => {
		const item = session.selectedItem;
		if (!item) return;
		const { clipId, activeVersion: version } = item;
		try {
			if (!navigator.onLine) throw new CloudOfflineError();
			const folder = clipVersionFolder(clipId, version, session.projectFolder);
			const { durationSec } = await loadVideoInfo(infoJsonPathIn(folder));
			const price = creditsFor("/video/interpolate", durationSec);
			// It runs beside the editing; only a failure is told.
			if (await agreeToPrice(price))
				await increaseFps(session, { clipIds: [clipId] });
		} catch (error) {
			await handleProcessUiError(error);
		}
	},
};
