import type { JobRoute } from "../../../../protocol/jobs.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import { openProjects } from "../../../jobs/openProjects.ts";
import { resultOf } from "../../../jobs/resultOf.ts";
import { type JobRequest, startJob } from "../../../jobs/startJob.ts";
import { callOffJob } from "../../../jobs/storedJobs.ts";
import { copyLocalFile } from "../../../platform/files/localFiles.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";
import { isLeft, type JobControl } from "../../jobs/editorJobs.ts";
import type { PhotoSession } from "../session/photoSession.ts";

/**
 * Has the server make something of the photo, as a part of what the open tool works on (see
 * `PhotoSession.work`), and gives the path of its file and when that was asked for; nothing when
 * there is none, which the user has been told. When the app is closed before the user has kept or left it, it becomes a
 * step of its own, over the `part` that it shows.
 */
export async function askForFile<Route extends JobRoute>(
	session: PhotoSession,
	request: Omit<JobRequest<Route>, "owner">,
	{ signal, onProgress }: JobControl,
	part?: RepaintedPart,
): Promise<{ path: string; startedAt: number } | undefined> {
	// Nobody is asked what they want to pay for a tool that they have closed.
	signal.throwIfAborted();
	const { projectFolder } = session;
	const from = { made: session.step.made, ...session.size.value };
	const job = await startJob({
		...request,
		owner: { kind: "photo", projectFolder, part, from },
	});
	if (!job) return undefined;
	const result = await resultOf(job, signal, onProgress);
	// Whoever leaves the tool or the editor gets the result all the same.
	const goesOn = isLeft(signal) || !openProjects.value.has(projectFolder);
	if (signal.aborted && !goesOn) await callOffJob(job.jobId);
	if (signal.aborted || !result) return undefined;
	const path = session.workPath(`result${extensionOf(result)}`);
	await copyLocalFile(result, path);
	return { path, startedAt: job.startedAt };
}
