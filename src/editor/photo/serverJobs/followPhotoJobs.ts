import { awaitedJobs } from "../../../jobs/awaitedJobs.ts";
import { takeResults } from "../../../jobs/openProjects.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { placePhotoResult } from "./placePhotoResult.ts";

/** Lets an open photo take what the server makes of it. Returns what ends that. */
export function followPhotoJobs(session: PhotoSession): () => void {
	const ending = new AbortController();
	const { signal } = ending;
	const { projectFolder, history } = session;
	const stop = takeResults(projectFolder, async (job) => {
		const whenFree = async () => {
			await whenNoToolIsOpen(session, signal);
			// Its tool went with the editor: whoever opens the photo next takes the result.
			if (signal.aborted) awaitedJobs.delete(job.jobId);
			signal.throwIfAborted();
		};
		await whenFree();
		// The tool that waited for it has shown it: the user has kept it, or not.
		if (awaitedJobs.has(job.jobId)) return undefined;
		const path = await placePhotoResult(
			{
				projectFolder,
				history,
				size: () => session.size.value,
				addStep: (...step) => session.addStep(...step),
				whenFree,
			},
			job,
		);
		// What the open photo shows is nothing to tell.
		return path.startsWith(projectFolder) ? undefined : path;
	});
	return () => {
		ending.abort();
		stop();
	};
}

/** Another picture beneath an open tool would mean nothing to it. */
function whenNoToolIsOpen(
	{ toolbox }: PhotoSession,
	signal: AbortSignal,
): Promise<void> {
	return new Promise((done) => {
		const look = () => {
			if (toolbox.open.value && !signal.aborted) return;
			stop();
			signal.removeEventListener("abort", look);
			done();
		};
		const stop = toolbox.open.listen(look);
		signal.addEventListener("abort", look);
		look();
	});
}
