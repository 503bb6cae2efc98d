import { appStrings } from "../../../l10n/appStrings.ts";
import type { Feature } from "../../../project/feature.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { deNoiseAudio } from "./deNoiseAudio.ts";
import {
	forgetPendingJob,
	type PendingJob,
	pendingJobs,
} from "./pendingJobs.ts";
import { restyleClip } from "./restyleClip.ts";
import { stabilizeVideo } from "./stabilizeVideo.ts";
import { surroundClip } from "./surroundClip.ts";

type Resume = (session: EditorSession, job: PendingJob) => Promise<unknown>;

/** Jobs that need nobody to begin again. */
const resumes: Partial<Record<Feature, Resume>> = {
	stabilize: stabilizeVideo,
	deNoise: deNoiseAudio,
	aiEditCommon: restyleClip,
	outPaint: surroundClip,
};

/** Takes up what was under way when the project was closed, or tells that it has ended. */
export async function resumeJobs(session: EditorSession): Promise<void> {
	for (const job of await pendingJobs(session.projectFolder)) {
		const resume = resumes[job.tool];
		if (resume) resume(session, job).catch(handleProcessUiError);
		else {
			await forgetPendingJob(session.projectFolder, job);
			void showErrorToast(appStrings.clipJobInterrupted);
		}
	}
}
