import { ValueNotifier } from "../platform/notifier.ts";
import type { Feature } from "../project/feature.ts";

/** A job whose result is in place. */
export interface JobEnd {
	jobId: string;
	featureName: Feature;
	/** Where the result can be seen. */
	path: string;
}

/** Of which the user has not heard yet, in any tab. */
export const jobEnds = new ValueNotifier<readonly JobEnd[]>([]);

const otherTabs = new BroadcastChannel("job ends");
otherTabs.onmessage = ({ data }: MessageEvent<JobEnd | string>) =>
	typeof data === "string" ? drop(data) : add(data);

const add = (end: JobEnd) => {
	jobEnds.value = [...jobEnds.value, end];
};

const drop = (told: string) => {
	jobEnds.value = jobEnds.value.filter(({ jobId }) => jobId !== told);
};

export function noteEnd(end: JobEnd): void {
	otherTabs.postMessage(end);
	add(end);
}

/** The user hears of it now: no other tab has to tell. */
export function noteTold({ jobId }: JobEnd): void {
	otherTabs.postMessage(jobId);
	drop(jobId);
}
