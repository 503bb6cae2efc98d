import { ValueNotifier } from "../platform/notifier.ts";
import { runtimeStore } from "../platform/preferences/stores.ts";
import type { Feature } from "../project/feature.ts";

/** A job whose result is in place. */
export interface JobEnd {
	jobId: string;
	/** What the server calls the job, where that is something else. */
	orderId?: string;
	featureName: Feature;
	/** Where the result can be seen. */
	path: string;
	/** It no longer fitted into the project that it was made for. */
	isAlone?: boolean;
}

const key = "untoldJobEnds";

/**
 * Of which the user has not heard yet, oldest first: in any tab, and also when the app was
 * closed before it could tell.
 */
export const jobEnds = new ValueNotifier<readonly JobEnd[]>([]);

/** Told, though the device may still remember them. */
const told = new Map<string, JobEnd>();

runtimeStore.followMap(key, (entries) => {
	jobEnds.value = Object.values(entries as Record<string, JobEnd>).filter(
		({ jobId }) => !told.has(jobId),
	);
});

export const noteEnd = (end: JobEnd): Promise<void> =>
	runtimeStore.setMapEntry(key, end.jobId, end);

/** The user hears of it now: no other tab has to tell. */
export function noteTold(end: JobEnd): void {
	const { jobId } = end;
	told.set(jobId, end);
	jobEnds.value = jobEnds.value.filter((end) => end.jobId !== jobId);
	void runtimeStore.setMapEntry(key, jobId, undefined);
}

/** The end of a job as the server calls it, also when the user has just heard of it. */
export const endOf = (order: string): JobEnd | undefined =>
	[...jobEnds.value, ...told.values()].find(
		({ jobId, orderId }) => (orderId ?? jobId) === order,
	);
