import { appStrings } from "../../../l10n/appStrings.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import { startClipJob } from "../clipJobs/startClipJob.ts";
import type { ActionTool } from "./tool.ts";

/** Has the server take the noise out of a clip, sharpen it and bring light into it. */
export const enhance: ActionTool = {
	name: "enhance",
	icon: "enhance2",
	caption: () => appStrings.enhance,
	remoteFlag: "is_enhance",
	route: "/video/enhance",
	worksOn: ["video", "videoOverlay"],
	run: (session) =>
		startClipJob(session, {
			feature: "enhance",
			route: "/video/enhance",
			options: {},
		}).catch(handleProcessUiError),
};
