import { appStrings } from "../../../../l10n/appStrings.ts";
import { pickMedia } from "../../../../media/gallery/pickMedia.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import {
	forgetPendingJob,
	notePendingJob,
	type PendingJob,
} from "../../clipJobs/pendingJobs.ts";
import { addSound } from "../../sound/addSound.ts";
import { extractSound } from "../../sound/storeSound.ts";
import type { ActionTool } from "../tool.ts";

const pending: PendingJob = { clipIds: [], tool: "extractAudio" };

/** Lays the sound of another video under the film. */
export const extractAudio: ActionTool = {
	name: "extractAudio",
	icon: "extractAudio",
	worksUnselected: true,
	run: async (session) => {
		const [video] = await pickMedia("video/*");
		if (!video) return;
		// The film may play on meanwhile.
		const askedIn = session.view;
		const { projectFolder } = session;
		try {
			// Whoever leaves the film too soon is told so when they open it again.
			await notePendingJob(projectFolder, pending);
			const path = await session.jobs.run({
				title: appStrings.extractAudio,
				purpose: `extractAudio ${Date.now()}`,
				work: (control) => extractSound(session, video, control),
			});
			if (path) await addSound(session, path, video.name, askedIn);
		} catch (error) {
			await handleProcessUiError(error);
		} finally {
			if (!session.closed.aborted)
				await forgetPendingJob(projectFolder, pending);
		}
	},
};
