import type { JobRoute } from "../../../../protocol/jobs.ts";
import {
	cancelServerJob,
	finishServerJob,
	startServerJob,
} from "../../../backend/jobs/serverJob.ts";
import { openLocalFile } from "../../../platform/files/localFiles.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { makeVersion, type VersionJob } from "./makeVersion.ts";

/** The shares of the ring that an upload and the server's work fill. */
const uploadShare = 0.15;

/**
 * Has the server make another version of a clip's video. A project that is closed
 * meanwhile goes on with it when it opens again.
 */
export async function makeServerVersion(
	session: EditorSession,
	route: JobRoute,
	job: Omit<VersionJob, "make">,
): Promise<void> {
	const purpose = `${job.tool} ${job.clipIds[0]}`;
	const { running } = session.jobs;
	if (running.value.some((other) => other.purpose === purpose)) return;
	let { serverJob, sentAt = Date.now(), upload } = job;
	await makeVersion(session, {
		...job,
		isElsewhere: true,
		make: async ({ from, to }, { signal, onProgress, onHandedOver, note }) => {
			try {
				if (!serverJob) {
					if (upload?.from !== from)
						upload = { from, job: crypto.randomUUID() };
					await note({ upload });
					await startServerJob(
						route,
						upload.job,
						await openLocalFile(from),
						signal,
						(share) => onProgress(share * uploadShare),
					);
					serverJob = upload.job;
					sentAt = Date.now();
				}
				await note({ serverJob, sentAt });
				onHandedOver();
				await finishServerJob(serverJob, sentAt, to, signal, (share) =>
					onProgress(uploadShare + share * (1 - uploadShare)),
				);
				// Should it be needed once more, it is for newer media.
				serverJob = undefined;
			} catch (error) {
				const isCancelled = signal.aborted && !session.closed.aborted;
				if (serverJob && isCancelled)
					await cancelServerJob(serverJob, session.closed);
				throw error;
			}
		},
	});
}
