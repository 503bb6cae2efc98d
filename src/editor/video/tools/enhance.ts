import { appStrings } from "../../../l10n/appStrings.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { startClipJob } from "../clipJobs/startClipJob.ts";
import { isPicture } from "../timeline/edits/adoptVersion.ts";
import type { ActionTool } from "./tool.ts";

/** Has the server make a clip clear: a film without noise and in good light, a photo sharp. */
export const enhance: ActionTool = {
	name: "enhance",
	icon: "enhance2",
	caption: () => appStrings.enhance,
	remoteFlag: "is_enhance",
	route: "/video/enhance",
	worksOn: ["video", "photo", "videoOverlay", "photoOverlay"],
	run: (session) => {
		const { selectedItem } = session;
		const isPhoto = selectedItem && isPicture(selectedItem);
		return startClipJob(session, {
			feature: "enhance",
			route: isPhoto ? "/image/enhance" : "/video/enhance",
			options: {},
		}).catch(handleProcessUiError);
	},
};
