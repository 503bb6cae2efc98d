/*
 * Checks that finished style jobs placed in one project at the same time are neither lost nor
 * doubled. Two jobs share one start time, so that time can't tell them apart, and each is placed
 * twice. What counts is the project read back afterwards, with the text in its files.
 */
import { beforeAll, expect, test } from "vitest";
import { readStyleProject } from "../../home/styles/styleProject.ts";
import type { AppJob } from "../../jobs/appJob.ts";
import {
	loadLocalFiles,
	openLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import { loadPreferences } from "../../platform/preferences/preferenceTable.ts";
import { createProjectFolder } from "../../project/folders/projectFolders.ts";
import { placeStyleResult } from "./placeStyleResult.ts";

beforeAll(async () => {
	await Promise.all([loadPreferences(), loadLocalFiles()]);
});

test("films that were ordered in one second are all kept, each once", async () => {
	const projectFolder = await createProjectFolder({ feature: "aiVideoFilter" });
	await writeLocalFile(`${projectFolder}source.mp4`, "source");
	const jobs = ["Snow", "Rain"].map(
		(style): AppJob => ({
			jobId: style,
			featureName: "aiVideoEdit",
			outputPath: `jobs/${style}/result.mp4`,
			route: "/video/edit",
			options: {},
			files: {},
			owner: { kind: "style", projectFolder, style },
			startedAt: 1_700_000_000_000,
			state: "stored",
		}),
	);
	// Each file holds its job's id, which is also its style, so a film stored under the wrong
	// style would show.
	for (const { outputPath, jobId } of jobs)
		await writeLocalFile(outputPath, jobId);
	// An app that is closed meanwhile does it again.
	await Promise.all([...jobs, ...jobs].map(placeStyleResult));
	const project = await readStyleProject(projectFolder);
	const kept = (project?.results ?? []).map(async ({ style, path }) => [
		style,
		await (await openLocalFile(path)).text(),
	]);
	// Four placings have to leave two results. They are sorted because parallel placings may
	// finish in any order.
	expect((await Promise.all(kept)).sort()).toEqual([
		["Rain", "Rain"],
		["Snow", "Snow"],
	]);
});
