/*
 * Loads a project's stored history, presents it as the `FilmSteps` that an open session would
 * otherwise offer, and lets `placeFilmResult` do the rest. The history is closed again whether or
 * not that succeeds.
 */
import type { AppJob } from "../../../../jobs/appJob.ts";
import { activeCompositorEngine } from "../../../../native/compositorEngine.ts";
import { startGates } from "../../../../platform/startGates.ts";
import { ProjectStateManager } from "../../../../project/history/projectStateManager.ts";
import { emptyProject } from "../../../../project/projectDocument.ts";
import { ProjectIds } from "../../../../project/projectIds.ts";
import type { FilmSteps } from "../filmSteps.ts";
import { placeFilmResult } from "./placeFilmResult.ts";

/** Puts a result in place in a film that no editor has open. */
export async function placeInClosedFilm(
	job: AppJob,
): Promise<string | undefined> {
	const { projectFolder = "" } = job.owner ?? {};
	await startGates.engine.whenInitGateDone();
	const engine = activeCompositorEngine();
	if (!engine) throw new Error("Films can't be measured here");
	const history = new ProjectStateManager(projectFolder);
	try {
		await history.loadProjectState();
		// Needs the loaded snapshots, so that ids are taken with regard to those in earlier steps.
		const ids = new ProjectIds(projectFolder, history.history.snapshots);
		const film: FilmSteps = {
			projectFolder,
			engine,
			steps: history.history,
			takeId: (series) => ids.take(emptyProject, series)[0],
			takeVersion: (clipId) => ids.takeVersion(clipId),
			insertStep: (...step) => history.insertStep(...step),
			whenStored: () => history.whenStored(),
		};
		// The `await` matters: without it, `finally` would close the history while the result is
		// still being placed.
		return await placeFilmResult(film, job);
	} finally {
		await history.close();
	}
}
