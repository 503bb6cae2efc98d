import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import { awaitedJobs } from "../../../jobs/awaitedJobs.ts";
import { removeJob, storedJobs } from "../../../jobs/storedJobs.ts";
import type { Feature } from "../../../project/feature.ts";
import type { PhotoSession } from "../session/photoSession.ts";

/**
 * Makes what the server has made a step of its own while the tool stays open. From then on
 * nobody else puts it in place, also when the app is closed before the tool.
 */
export async function keepResult(
	session: PhotoSession,
	tool: Feature,
	edit: PhotoEdit,
): Promise<void> {
	await session.addStep(tool, edit);
	for (const { jobId, owner } of storedJobs.value)
		if (
			owner?.projectFolder === session.projectFolder &&
			awaitedJobs.has(jobId)
		)
			await removeJob(jobId);
}
