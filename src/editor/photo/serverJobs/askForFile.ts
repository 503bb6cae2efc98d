import type { JobRoute } from "../../../../protocol/jobs.ts";
import type { RepaintedPart } from "../../../jobs/appJob.ts";
import { awaitedJobs } from "../../../jobs/awaitedJobs.ts";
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
 * `PhotoSession.work`), and gives what `use` makes of its file, which was asked for at that time;
 * nothing when there is none, which the user has been told. When `use` fails, or the app is closed
 * before the user has kept or left it, it becomes a step of its own, over the `part` that it shows.
 */
export async function askForFile<Route extends JobRoute, Used>(
	session: PhotoSession,
	request: Omit<JobRequest<Route>, "owner">,
	{ signal, onProgress }: JobControl,
	use: (path: string, startedAt: number) => Promise<Used>,
	part?: RepaintedPart,
): Promise<Used | undefined> {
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
	try {
		await copyLocalFile(result, path);
		return await use(path, job.startedAt);
	} catch (error) {
		// It is paid: the tool can't show it, but the photo gets it when that is closed.
		awaitedJobs.delete(job.jobId);
		throw error;
	}
}
