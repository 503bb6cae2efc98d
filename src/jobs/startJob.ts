import {
	type JobFile,
	type JobOptions,
	type JobRoute,
	jobKinds,
} from "../../protocol/jobs.ts";
import { currentAccount, isSignedIn } from "../backend/account/account.ts";
import { CloudOfflineError } from "../backend/storage/cloudStorage.ts";
import { copyLocalFile, writeLocalFile } from "../platform/files/localFiles.ts";
import type { Feature } from "../project/feature.ts";
import { extensionOf } from "../project/folders/projectFolders.ts";
import { agreeToPrice } from "../store/credits/agreeToPrice.ts";
import type { AppJob, JobInput, JobOwner } from "./appJob.ts";
import { savedResultPath } from "./resultToolKind.ts";
import { addJob, jobFolder, removeJob } from "./storedJobs.ts";

/** A stored file, a part of a stored film, or what the user picked. */
export type JobSource = string | JobInput | File;

export interface JobRequest<Route extends JobRoute> {
	/** The tool that asks for it. */
	feature: Feature;
	route: Route;
	files: Record<JobFile<Route>, JobSource>;
	options: JobOptions<Route>;
	/** How much film is sent, where that is what costs. */
	seconds?: number;
	/** What stood on the button that the user has tapped: nobody is asked about that again. */
	seenPrice?: number;
	/** Puts the result in place. Without one it is kept with the other things that the user made. */
	owner?: JobOwner;
}

/**
 * Has the server work something out, once the user agrees to the price. It goes on when the
 * app is closed. Gives the job; nothing when the user does not want it.
 */
export async function startJob<Route extends JobRoute>(
	request: JobRequest<Route>,
): Promise<AppJob | undefined> {
	const { feature, route, options, owner, seconds, seenPrice } = request;
	if (!navigator.onLine) throw new CloudOfflineError();
	const price = await agreeToPrice(route, seconds, seenPrice);
	if (price === undefined) return undefined;
	const jobId = crypto.randomUUID();
	const folder = jobFolder(jobId);
	try {
		const job: AppJob = {
			jobId,
			cancelKey: crypto.randomUUID(),
			featureName: feature,
			outputPath: outputPathFor(request, folder),
			route,
			options: options as AppJob["options"],
			files: await keepInputs(folder, request.files),
			seconds,
			price,
			owner,
			startedAt: Date.now(),
			state: "sending",
			// A guest's goes along with them when they sign in meanwhile.
			account: isSignedIn() ? currentAccount.value?.id : undefined,
		};
		await addJob(job);
		return job;
	} catch (error) {
		await removeJob(jobId);
		throw error;
	}
}

function outputPathFor<Route extends JobRoute>(
	{ feature, route, owner }: JobRequest<Route>,
	folder: string,
): string {
	const name = `result.${jobKinds[route].result}`;
	return owner ? folder + name : savedResultPath(feature, name);
}

async function keepInputs(
	folder: string,
	files: Readonly<Record<string, JobSource>>,
): Promise<AppJob["files"]> {
	const inputs: Record<string, JobInput> = {};
	for (const [name, source] of Object.entries(files))
		if (source instanceof File) {
			const path = folder + name + extensionOf(source.name);
			await writeLocalFile(path, source);
			inputs[name] = { path };
		} else {
			const { path: from, ...seen }: JobInput =
				typeof source === "string" ? { path: source } : source;
			const path = folder + name + extensionOf(from);
			await copyLocalFile(from, path);
			inputs[name] = { path, ...seen };
		}
	return inputs;
}
