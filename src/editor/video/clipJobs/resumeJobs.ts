import { appStrings } from "../../../l10n/appStrings.ts";
import { localFileExists } from "../../../platform/files/localFiles.ts";
import {
	loadSteadying,
	steadyingPathOf,
} from "../../../project/clips/steadyingFile.ts";
import type { Feature } from "../../../project/feature.ts";
import { showErrorToast } from "../../../ui/overlay/toasts.ts";
import { handleProcessUiError } from "../../../ui/process/processUi.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { deNoiseAudio } from "./byPhone/deNoiseAudio.ts";
import { restyleClip } from "./byPhone/restyleClip.ts";
import { stabilizeVideo } from "./byPhone/stabilizeVideo.ts";
import { surroundClip } from "./byServer/surroundClip.ts";
import {
	forgetPendingJob,
	type PendingJob,
	pendingJobs,
} from "./pendingJobs.ts";

type Resume = (session: EditorSession, job: PendingJob) => Promise<unknown>;

/** Jobs that need nobody to begin again. */
const resumes: Partial<Record<Feature, Resume>> = {
	stabilize: stabilizeVideo,
	deNoise: deNoiseAudio,
	aiEditCommon: restyleClip,
	outPaint: surroundClip,
};

/** Films that were made steady, and of which nobody knows how any more. */
async function unsteadied({
	project,
	projectFolder,
}: EditorSession): Promise<string[]> {
	const files = new ItemFiles(projectFolder);
	const { videoClips, videoOverlayClips } = project.value;
	const found: string[] = [];
	for (const clip of [...videoClips, ...videoOverlayClips]) {
		const path = files.mediaPath(clip);
		const wasSteady = localFileExists(steadyingPathOf(path));
		if (wasSteady && !(await loadSteadying(path))) found.push(clip.clipId);
	}
	return found;
}

/**
 * Takes up what was under way when the project was closed, or tells that it has ended. What a
 * damaged file has lost is worked out anew.
 */
export async function resumeJobs(session: EditorSession): Promise<void> {
	const clipIds = await unsteadied(session);
	if (clipIds.length)
		stabilizeVideo(session, { clipIds }).catch(handleProcessUiError);
	for (const job of await pendingJobs(session.projectFolder)) {
		const resume = resumes[job.tool];
		if (resume) resume(session, job).catch(handleProcessUiError);
		else {
			await forgetPendingJob(session.projectFolder, job);
			void showErrorToast(appStrings.clipJobInterrupted);
		}
	}
}
