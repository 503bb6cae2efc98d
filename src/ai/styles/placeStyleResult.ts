import {
	noteResult,
	readStyleProject,
} from "../../home/styles/styleProject.ts";
import type { PlaceResult } from "../../jobs/openProjects.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import { copyLocalFile } from "../../platform/files/localFiles.ts";

/** Adds what a model has filmed to its project, once. */
export const placeStyleResult: PlaceResult = async ({
	owner,
	outputPath,
	startedAt,
}) => {
	if (owner?.kind !== "style") return undefined;
	const { projectFolder, style, part } = owner;
	// The user has deleted it meanwhile.
	if (!(await readStyleProject(projectFolder))) return undefined;
	const path = `${projectFolder}proc/${Math.floor(startedAt / 1000)}.mp4`;
	await noteResult(projectFolder, { path, style, part });
	await copyLocalFile(outputPath, path);
	void makeSavedCard(path);
	return path;
};
