import { inFreeProject } from "../../project/projectLock.ts";
import { awaitedJobs } from "../awaitedJobs.ts";
import { finishJob } from "../finishJob.ts";
import { placeInClosedProject } from "../jobOwners.ts";
import { openProjects, type PlaceResult } from "../openProjects.ts";
import { inState, storedJob } from "../storedJobs.ts";

/**
 * Has the owner put a stored result in place: the editor that has its project open, else
 * whoever comes first once none has.
 */
export async function placeResult(
	jobId: string,
	signal: AbortSignal,
): Promise<void> {
	const place = (take: PlaceResult) =>
		inState(jobId, "stored", signal, async (job) =>
			finishJob(job, await take(job)),
		);
	const folder = storedJob(jobId)?.owner?.projectFolder;
	if (!folder)
		return place(async ({ outputPath }) =>
			// Who has waited for it sees it already.
			awaitedJobs.has(jobId) ? undefined : outputPath,
		);
	const take = openProjects.value.get(folder);
	const changed = new AbortController();
	const stop = openProjects.listen(() => {
		if (openProjects.value.get(folder) !== take) changed.abort();
	});
	try {
		await (take
			? place(take)
			: inFreeProject(folder, AbortSignal.any([signal, changed.signal]), () =>
					place(placeInClosedProject),
				));
	} catch (error) {
		// The editor was opened or closed meanwhile: the other one takes it.
		if (!changed.signal.aborted) throw error;
	} finally {
		stop();
	}
}
