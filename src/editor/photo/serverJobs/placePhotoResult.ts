import type { PhotoEdit } from "../../../../engine/photo/photoEdit.ts";
import type { Size } from "../../../../engine/render/placement.ts";
import type { AppJob, JobOwner } from "../../../jobs/appJob.ts";
import { changeJob } from "../../../jobs/storedJobs.ts";
import {
	copyLocalFile,
	localBase,
} from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";
import {
	extensionOf,
	newTime,
} from "../../../project/folders/projectFolders.ts";
import { type PhotoHistory, workFolder } from "../session/photoHistory.ts";
import { keepVariations, variationPath } from "./keptVariations.ts";
import { resultEdit } from "./resultEdit.ts";

/** A photo whose steps are at hand, in an editor or not. */
interface PhotoSteps {
	projectFolder: string;
	history: PhotoHistory;
	/** Of the photo as it stands. */
	size(): Size;
	addStep(tool: Feature, edit: PhotoEdit, made: number): Promise<void> | void;
}

/** Makes what the server has made of a photo its next step, once. Gives the path of its picture. */
export async function placePhotoResult(
	{ projectFolder, history, size, addStep }: PhotoSteps,
	{ jobId, featureName, outputPath, owner, startedAt }: AppJob,
): Promise<string> {
	const made = await stepOf(jobId);
	const { part, from, seen } = photoOwner(owner);
	// Of several pictures the user wanted none in the photo: the tool has them.
	const isUnwanted = seen === "";
	if (history.numberOf(made) === undefined && !isUnwanted) {
		// It lies there until the step has its own picture, also when the app is closed before.
		let path = `${workFolder(projectFolder)}${made}${extensionOf(outputPath)}`;
		if (outputPath.endsWith(".zip")) {
			path = await keepVariations(projectFolder, outputPath, startedAt);
			if (seen) path = variationPath(projectFolder, seen);
		} else await copyLocalFile(outputPath, path);
		const number = from && history.numberOf(from.made);
		const isOld = number !== undefined && number !== history.current;
		// The user has gone on since: a part fits only over the photo that it was taken from.
		const old = part && isOld && (await copyOf(history, number, path));
		const beneath = old && from ? { ...from, path: old } : undefined;
		const edit = await resultEdit(path, size(), part, beneath);
		await addStep(featureName, edit, made);
	}
	await history.whenStored();
	if (history.saveError.value) throw history.saveError.value;
	return history.pathOf(history.current);
}

/**
 * Keeps the picture of an earlier step beside a result, and tells where: a new step may take the
 * place of that one.
 */
async function copyOf(
	history: PhotoHistory,
	number: number,
	result: string,
): Promise<string> {
	history.storePictures();
	await history.whenStored();
	const copy = `${result}.beneath.png`;
	await copyLocalFile(history.pathOf(number), copy);
	return localBase + copy;
}

const photoOwner = (owner?: JobOwner) =>
	owner?.kind === "photo"
		? owner
		: ({} as Partial<JobOwner & { kind: "photo" }>);

/** The time that names the step, the same however often the app is closed in between. */
async function stepOf(jobId: string): Promise<number> {
	const time = newTime();
	const job = await changeJob(jobId, (job) =>
		job.owner?.kind === "photo" && !job.owner.made
			? { ...job, owner: { ...job.owner, made: time } }
			: job,
	);
	return photoOwner(job?.owner).made || time;
}
