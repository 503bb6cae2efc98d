import type { AppJob, JobOwner } from "./appJob.ts";
import type { PlaceResult } from "./openProjects.ts";

const owners = new Map<JobOwner["kind"], () => Promise<PlaceResult>>();

/**
 * Says who puts results in place in projects that no editor has open. It is only loaded
 * when there is one.
 */
export function registerJobOwner(
	kind: JobOwner["kind"],
	load: () => Promise<PlaceResult>,
): void {
	owners.set(kind, load);
}

export const placeInClosedProject: PlaceResult = async (job: AppJob) => {
	const load = job.owner && owners.get(job.owner.kind);
	if (!load) throw new Error(`Nobody takes the result of ${job.featureName}`);
	const place = await load();
	return place(job);
};
