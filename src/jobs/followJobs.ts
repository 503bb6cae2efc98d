import { deletedAccount } from "../backend/account/account.ts";
import {
	localFolderExists,
	watchLocalFolder,
} from "../platform/files/localFolders.ts";
import { logWarning } from "../platform/log/appLog.ts";
import { ValueNotifier } from "../platform/notifier.ts";
import type { AppJob } from "./appJob.ts";
import { JobWork } from "./jobWork.ts";
import { deleteLostFiles, removeJob, storedJobs } from "./storedJobs.ts";

/** The jobs of the whole app as the user sees them, oldest first. */
export const jobWorks = new ValueNotifier<readonly JobWork[]>([]);

/** From now on the jobs that the device remembers are brought to their end. */
export function followJobs(): void {
	const works = new Map<string, JobWork>();
	const follow = () => {
		for (const job of storedJobs.value)
			if (!works.has(job.jobId)) works.set(job.jobId, new JobWork(job));
		jobWorks.value = [...works.values()].filter(
			({ job }) => job && job.state !== "unwanted",
		);
		dropHomeless();
	};
	storedJobs.listen(follow);
	follow();
	deletedAccount.listen(() => {
		for (const { jobId, account } of storedJobs.value)
			if (account === deletedAccount.value) void removeJob(jobId);
	});
	deleteLostFiles().catch((error) => logWarning("Old jobs stay", error));
	watchLocalFolder("projects/", (_, exists) => {
		if (!exists) dropHomeless();
	});
}

/** Whose project is deleted wants no result any more. */
function dropHomeless(): void {
	for (const { job, cancel } of jobWorks.value) {
		const folder = job && homeOf(job);
		if (folder && !localFolderExists(folder)) cancel();
	}
}

/** What the server still works out for a project. */
export const jobsOf = (projectFolder: string): JobWork[] =>
	jobWorks.value.filter(({ job }) => job && homeOf(job) === projectFolder);

const homeOf = ({ owner, outputPath }: AppJob) =>
	owner?.projectFolder ?? /^projects\/\d+\//.exec(outputPath)?.[0];
