import type { Size } from "../../../../engine/render/placement.ts";
import type { AppJob, JobOwner, RepaintedPart } from "../../../jobs/appJob.ts";
import { savedResultPath } from "../../../jobs/resultToolKind.ts";
import { changeJob } from "../../../jobs/storedJobs.ts";
import {
	copyLocalFile,
	localBase,
	localFileExists,
	openLocalFile,
} from "../../../platform/files/localFiles.ts";
import type { Feature } from "../../../project/feature.ts";
import {
	extensionOf,
	newTime,
} from "../../../project/folders/projectFolders.ts";
import type { StepEdit } from "../../../project/history/notedSteps.ts";
import type { PhotoHistory } from "../session/photoHistory.ts";
import { workFolder } from "../session/restPhoto.ts";
import { keepVariations, variationPath } from "./keptVariations.ts";
import { lateResult } from "./lateResult.ts";
import { type MadePicture, openResult, placedOn } from "./resultEdit.ts";

/** A photo whose steps are at hand, in an editor or not. */
interface PhotoSteps {
	projectFolder: string;
	history: PhotoHistory;
	/** Of the photo as it stands. */
	size(): Size;
	addStep(
		tool: Feature,
		edit: StepEdit,
		made: number,
		onto: number,
	): Promise<void> | void;
	/** Resolves when nobody works on the photo as it stands. */
	whenFree?(): Promise<void>;
}

/**
 * Makes what the server has made of a photo its next step, once, and gives the path of its
 * picture. What no longer goes together with the photo is kept with what the user has saved.
 */
export async function placePhotoResult(
	{ projectFolder, history, size, addStep, whenFree }: PhotoSteps,
	job: AppJob,
): Promise<string> {
	const { jobId, featureName: feature, outputPath, owner, startedAt } = job;
	const made = await stepOf(jobId);
	const { part, from, seen } = photoOwner(owner);
	// Of several pictures the user wanted none in the photo: the tool has them.
	const isUnwanted = seen === "";
	if (history.numberOf(made) === undefined && !isUnwanted) {
		// It lies there for its step, also when the app is closed before that is made.
		let path = `${workFolder(projectFolder)}${made}${extensionOf(outputPath)}`;
		const areSeveral = outputPath.endsWith(".zip");
		if (areSeveral) {
			path = await keepVariations(projectFolder, outputPath, startedAt);
			if (seen) path = variationPath(projectFolder, seen);
		} else await copyLocalFile(outputPath, path);
		const sent = job.files.image?.path;
		const picture = await openResult(
			path,
			part,
			sent && localFileExists(sent) ? await openLocalFile(sent) : undefined,
		);
		// From here up to the step itself nothing may take any time.
		await whenFree?.();
		const late = lateResult(history, size(), { feature, picture, part, from });
		if (!late) return keepAlone(history, job, picture, part);
		await addStep(feature, late.edit, made, late.onto);
	}
	await history.whenStored();
	if (history.saveError.value) throw history.saveError.value;
	return history.pathOf(history.current);
}

/** A part is kept on what the server has got of the photo: nobody could do anything with it alone. */
async function keepAlone(
	history: PhotoHistory,
	{ featureName, files, owner, startedAt }: AppJob,
	picture: MadePicture,
	part?: RepaintedPart,
): Promise<string> {
	// The same one, however often the app is closed before it has forgotten the job.
	const path = savedResultPath(featureName, picture.path, startedAt);
	const { from } = photoOwner(owner);
	const number = from && history.numberOf(from.made);
	const sent = files.image?.path;
	if (part && from && number !== undefined)
		return history.drawApart(path, from, history.wayTo(number), [
			placedOn(from, picture, part),
		]);
	if (part && sent) {
		const { onlyColors } = part;
		const over = { left: 0, top: 0, width: 1, height: 1, onlyColors };
		const way = { from: localBase + sent, edits: [] };
		return history.drawApart(path, picture, way, [
			placedOn(picture, picture, over),
		]);
	}
	await copyLocalFile(picture.path, path);
	return path;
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
