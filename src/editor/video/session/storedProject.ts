import { noteProjectLength } from "../../../project/folders/projectFolders.ts";
import { ProjectStateManager } from "../../../project/history/projectStateManager.ts";
import {
	type ProjectState,
	snapshotProjectDocument,
} from "../../../project/projectDocument.ts";
import {
	lockProject,
	whenProjectIsFree,
} from "../../../project/projectLock.ts";
import { restoredState } from "../film/restoredState.ts";
import type { MediaProbe } from "../media/clipMedia.ts";
import { timelineTotalDuration } from "../timeline/tracks/timelineLength.ts";
import { whenProjectIsMade } from "./createVideoProject.ts";
import { firstProjectState, withCanvasSize } from "./firstProjectState.ts";

/** Reads a project as it was left; one without a history begins with its first clip. */
export async function loadProject(
	history: ProjectStateManager,
	projectFolder: string,
	engine: MediaProbe,
): Promise<ProjectState> {
	await history.loadProjectState();
	const stored = history.currentProjectSnapshot;
	return stored
		? withCanvasSize(restoredState(stored), projectFolder, engine)
		: firstProjectState(projectFolder, engine);
}

/** Changes a film that no editor has open, as an undo step. Only for who has its lock. */
export async function editStoredProject(
	projectFolder: string,
	engine: MediaProbe,
	label: string | undefined,
	change: (project: ProjectState) => ProjectState,
): Promise<void> {
	const history = new ProjectStateManager(projectFolder);
	try {
		const before = await loadProject(history, projectFolder, engine);
		if (!history.currentProjectSnapshot)
			history.pushProjectSnapshot(snapshotProjectDocument(before));
		const project = change(before);
		history.pushProjectSnapshot(snapshotProjectDocument(project, label));
		await history.whenStored();
		await noteProjectLength(projectFolder, timelineTotalDuration(project));
	} finally {
		await history.close();
	}
}

/**
 * The project as it was left, once no editor has it open. Lists learn how long it is, which
 * the end of the browser may have kept from them.
 */
export async function storedProject(
	projectFolder: string,
	engine: MediaProbe,
): Promise<ProjectState> {
	await whenProjectIsMade(projectFolder);
	await whenProjectIsFree(projectFolder);
	const unlock = await lockProject(projectFolder, { briefly: true });
	const history = new ProjectStateManager(projectFolder);
	try {
		const project = await loadProject(history, projectFolder, engine);
		await noteProjectLength(projectFolder, timelineTotalDuration(project));
		return project;
	} finally {
		await history.close();
		unlock();
	}
}
