import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { AppJob } from "../../../jobs/appJob.ts";
import { changeJob } from "../../../jobs/storedJobs.ts";
import { copyLocalFile } from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";
import {
	extensionOf,
	newTime,
} from "../../../project/folders/projectFolders.ts";
import { type PhotoHistory, workFolder } from "../session/photoHistory.ts";
import { resultEdit } from "./resultEdit.ts";

/** A photo whose steps are at hand, in an editor or not. */
export interface PhotoSteps {
	projectFolder: string;
	history: PhotoHistory;
	/** Of the photo as it stands. */
	size: Size;
	addStep(tool: Feature, edit: PhotoEdit, made: number): Promise<void> | void;
}

/** Makes what the server has made of a photo its next step, once. Gives the path of its picture. */
export async function placePhotoResult(
	{ projectFolder, history, size, addStep }: PhotoSteps,
	{ jobId, featureName, outputPath, owner }: AppJob,
): Promise<string> {
	const made = await stepOf(jobId);
	// It lies there until the step has its own picture, also when the app is closed before.
	const path = `${workFolder(projectFolder)}${made}${extensionOf(outputPath)}`;
	if (!history.has(made)) {
		await copyLocalFile(outputPath, path);
		const part = owner?.kind === "photo" ? owner.part : undefined;
		await addStep(featureName, await resultEdit(path, size, part), made);
	}
	await history.whenStored();
	if (history.saveError.value) throw history.saveError.value;
	return history.pathOf(history.current);
}

/** The time that names the step, the same however often the app is closed in between. */
async function stepOf(jobId: string): Promise<number> {
	const time = newTime();
	const job = await changeJob(jobId, (job) =>
		job.owner?.kind === "photo" && !job.owner.made
			? { ...job, owner: { ...job.owner, made: time } }
			: job,
	);
	return (job?.owner?.kind === "photo" && job.owner.made) || time;
}
