import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type {
	JobFile,
	JobOptions,
	JobRoute,
} from "../../../../protocol/jobs.ts";
import { openProjects } from "../../../jobs/openProjects.ts";
import { resultOf } from "../../../jobs/resultOf.ts";
import { featureLabel } from "../../../jobs/resultToolKind.ts";
import { type JobSource, startJob } from "../../../jobs/startJob.ts";
import { callOffJob } from "../../../jobs/storedJobs.ts";
import { copyLocalFile } from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { resultEdit } from "./resultEdit.ts";

interface PhotoJobRequest<Route extends JobRoute> {
	/** The open tool. */
	feature: Feature;
	/** Its kind takes the photo as "image". */
	route: Route;
	options: JobOptions<Route>;
	/** What else it takes, such as a mask. */
	files?: Omit<Record<JobFile<Route>, JobSource>, "image">;
}

/**
 * Has the server work on the photo as it stands, for the open tool. Gives an edit that shows
 * the result; nothing when there is none, which the user has been told. When the app is closed
 * before the user has kept or left it, the result becomes a step of its own.
 */
export async function askForPhoto<Route extends JobRoute>(
	session: PhotoSession,
	{ feature, route, options, files }: PhotoJobRequest<Route>,
): Promise<PhotoEdit | undefined> {
	const { projectFolder } = session;
	const image = await session.exportPhoto();
	const job = await startJob({
		feature,
		route,
		files: { ...files, image } as Record<JobFile<Route>, JobSource>,
		options,
		owner: { kind: "photo", projectFolder },
	});
	if (!job) return undefined;
	const result = await session.work(
		featureLabel(feature),
		async ({ signal, onProgress }) => {
			const path = await resultOf(job, signal, onProgress);
			// Whoever leaves the editor gets the result all the same.
			const isLeft = !openProjects.value.has(projectFolder);
			if (signal.aborted && !isLeft) await callOffJob(job.jobId);
			return path;
		},
	);
	if (!result) return undefined;
	const path = session.workPath(`result${extensionOf(result)}`);
	await copyLocalFile(result, path);
	return resultEdit(path, session.size.value);
}
