import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type {
	JobFile,
	JobOptions,
	JobRoute,
} from "../../../../protocol/jobs.ts";
import { CloudOfflineError } from "../../../backend/storage/cloudStorage.ts";
import { openProjects } from "../../../jobs/openProjects.ts";
import { resultOf } from "../../../jobs/resultOf.ts";
import { featureLabel } from "../../../jobs/resultToolKind.ts";
import { type JobSource, startJob } from "../../../jobs/startJob.ts";
import { callOffJob } from "../../../jobs/storedJobs.ts";
import { copyLocalFile } from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";
import type { PhotoSession } from "../session/photoSession.ts";
import { type CoveringMask, partToRepaint } from "./partToRepaint.ts";
import { type RepaintedPart, resultEdit } from "./resultEdit.ts";

interface PhotoJobRequest<Route extends JobRoute> {
	/** The open tool. */
	feature: Feature;
	/** Its kind takes the photo as "image". */
	route: Route;
	options: JobOptions<Route>;
	/** What else it takes, such as a second photo. */
	files?: Partial<Omit<Record<JobFile<Route>, JobSource>, "image" | "mask">>;
	/**
	 * For a model that paints anew: it gets only as much of the photo as it can make use of, and
	 * what it makes lies over the photo, which keeps its size and all that was not meant.
	 */
	repaint?: {
		/** Where it may paint. Without it, everywhere. */
		mask?: CoveringMask;
		onlyColors?: boolean;
	};
}

/**
 * Has the server work on the photo as it stands, for the open tool. Gives an edit that shows
 * the result; nothing when there is none, which the user has been told. When the app is closed
 * before the user has kept or left it, the result becomes a step of its own.
 */
export async function askForPhoto<Route extends JobRoute>(
	session: PhotoSession,
	{ feature, route, options, files, repaint }: PhotoJobRequest<Route>,
): Promise<PhotoEdit | undefined> {
	const { projectFolder } = session;
	// Nobody waits for a large photo to be written to hear that it can't be sent.
	if (!navigator.onLine) throw new CloudOfflineError();
	let part: RepaintedPart | undefined;
	let sent: Record<string, JobSource>;
	if (repaint) {
		const taken = await partToRepaint(session, repaint.mask);
		sent = taken.files;
		part = { ...taken.part, onlyColors: repaint.onlyColors };
	} else sent = { image: await session.exportPhoto() };
	const job = await startJob({
		feature,
		route,
		files: { ...files, ...sent } as Record<JobFile<Route>, JobSource>,
		options,
		owner: {
			kind: "photo",
			projectFolder,
			part,
			from: { made: session.step.made, ...session.size.value },
		},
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
	return resultEdit(path, session.size.value, part);
}
