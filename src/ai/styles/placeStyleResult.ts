import {
	noteJobsResult,
	readStyleProject,
} from "../../home/styles/styleProject.ts";
import type { PlaceResult } from "../../jobs/openProjects.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import { copyLocalFile } from "../../platform/files/localFiles.ts";

/** Adds what a model has filmed to its project, once. */
export const placeStyleResult: PlaceResult = async ({
	jobId: job,
	owner,
	outputPath,
	startedAt,
}) => {
	if (owner?.kind !== "style") return undefined;
	const { projectFolder, style, part } = owner;
	// The user has deleted it meanwhile.
	if (!(await readStyleProject(projectFolder))) return undefined;
	const about = { style, part, job, startedAt };
	const path = await noteJobsResult(projectFolder, about);
	await copyLocalFile(outputPath, path);
	void makeSavedCard(path);
	return path;
};
