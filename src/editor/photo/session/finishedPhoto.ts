import type { CopyForOthers } from "../../../../engine/photo/fullSize.ts";
import { startPhotoEngine } from "../../../native/photoEngine.ts";
import {
	localBase,
	localFileExists,
} from "../../../platform/files/localFiles.ts";
import {
	type EditStep,
	firstStep,
	latestPicture,
	readSteps,
	sourcePath,
} from "./editSteps.ts";

/*
 * What others get of a photo is a file of its own for each step: in a format that everybody
 * reads, and without the place where it was taken.
 */

export const finishedFolder = (projectFolder: string) =>
	`${projectFolder}finished/`;

const nameOf = (projectFolder: string, { made }: EditStep) =>
	`${finishedFolder(projectFolder)}${made}`;

/** The file of a step, if it is there. */
export function finishedFile(
	projectFolder: string,
	step: EditStep,
): string | undefined {
	const name = nameOf(projectFolder, step);
	return [`${name}.jpg`, `${name}.png`].find(localFileExists);
}

/** What the engine is to make of a step. */
export const copyForOthers = (
	projectFolder: string,
	step: EditStep,
): CopyForOthers => ({
	to: localBase + nameOf(projectFolder, step),
	notesOf: localBase + sourcePath(projectFolder),
});

/** The photo of a project that nobody has open, as it was left: the path of its file for others. */
export async function finishedPhoto(projectFolder: string): Promise<string> {
	const { steps, current, unstored } = await readSteps(projectFolder);
	const step = steps[current] ?? firstStep;
	const ready = finishedFile(projectFolder, step);
	if (ready) return ready;
	const engine = startPhotoEngine();
	try {
		const { from, edits } = latestPicture(projectFolder, current, unstored);
		return await engine.calls.finish(
			from,
			edits,
			copyForOthers(projectFolder, step),
		);
	} finally {
		engine.end();
	}
}
