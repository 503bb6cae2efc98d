import { localFileExists } from "../platform/files/localFiles.ts";
import type { AppJob } from "./appJob.ts";
import { awaitedJobs } from "./awaitedJobs.ts";
import { jobWorks } from "./followJobs.ts";
import { removeJob, storedJob, storedJobs } from "./storedJobs.ts";

/**
 * For a screen that waits for a job: the path of its result, or nothing when there is none,
 * which the user has been told. Whoever stops waiting leaves the job at work.
 */
export function resultOf(
	{ jobId, outputPath: path }: AppJob,
	signal: AbortSignal,
	onProgress: (share: number) => void,
	/** The server has all that it needs: the app may be closed. */
	onSent = () => {},
): Promise<string | undefined> {
	awaitedJobs.add(jobId);
	return new Promise((done) => {
		let stopProgress = () => {};
		const follow = () => {
			const progress = jobWorks.value.find(
				({ purpose }) => purpose === jobId,
			)?.progress;
			stopProgress();
			stopProgress =
				progress?.listen(() => onProgress(progress.value)) ?? (() => {});
		};
		const look = () => {
			const { state, outputPath = path } = storedJob(jobId) ?? {};
			path = outputPath;
			if (state === "working") onSent();
			const isComing = state === "sending" || state === "working";
			if (isComing && !signal.aborted) return;
			for (const stop of stops) stop();
			stopProgress();
			if (signal.aborted) awaitedJobs.delete(jobId);
			if (state === "failed") void removeJob(jobId);
			const isThere = state === "stored" || (!state && localFileExists(path));
			done(isThere ? path : undefined);
		};
		signal.addEventListener("abort", look);
		const stops = [
			storedJobs.listen(look),
			jobWorks.listen(follow),
			() => signal.removeEventListener("abort", look),
		];
		follow();
		look();
	});
}
