import {
	deleteLocalFile,
	listLocalFiles,
	localContentOf,
	localFileExists,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { usedClipVersions } from "../clips/clipFiles.ts";
import { listProjects } from "../folders/projectFolders.ts";
import {
	openHistories,
	ProjectStateManager,
	projectStateFilePath,
} from "../history/projectStateManager.ts";
import { hasUnreadableHistory } from "../history/unreadableHistory.ts";
import { lockProject } from "../projectLock.ts";

/*
 * A deleted clip keeps its film as long as undo can bring it back, which may be most of what a
 * phone has stored.
 */

/** The files of media that only undo and redo still lead to, by their projects. */
export async function findUndone(): Promise<ReadonlyMap<string, string[]>> {
	const found = new Map<string, string[]>();
	for (const project of listProjects()) {
		if (!localFileExists(projectStateFilePath(project))) continue;
		await withHistory(project, async (history) => {
			const files = undoneIn(project, history);
			if (files.length) found.set(project, files);
		});
	}
	return found;
}

/** Gives up the undo steps of these projects, and with them what only those still show. */
export async function giveUpUndone(projects: Iterable<string>): Promise<void> {
	for (const project of projects)
		await withHistory(project, async (history) => {
			const files = undoneIn(project, history);
			await history.forgetOtherSteps();
			for (const file of files) await deleteLocalFile(file);
			// There may have been no room for that before.
			if (history.saveError.value) await history.saveProjectState();
		});
}

function undoneIn(project: string, history: ProjectStateManager): string[] {
	const shown = history.currentProjectSnapshot;
	if (!shown || hasUnreadableHistory(project)) return [];
	const used = usedClipVersions(project, [shown]);
	const all = usedClipVersions(project, history.history.snapshots);
	const files = [...all]
		.filter((folder) => !used.has(folder))
		.flatMap(listLocalFiles);
	// A project keeps another copy of what it was begun with.
	const contents = new Set(files.map(localContentOf));
	const copies = listLocalFiles(project).filter(
		(path) =>
			path.startsWith(`${project}source.`) &&
			contents.has(localContentOf(path)),
	);
	return [...files, ...copies];
}

/** Projects that another tab has open are left alone. */
async function withHistory(
	project: string,
	work: (history: ProjectStateManager) => Promise<void>,
): Promise<void> {
	const open = openHistories.get(project);
	if (open) return work(open);
	try {
		const unlock = await lockProject(project, { briefly: true });
		const history = new ProjectStateManager(project);
		try {
			await history.loadProjectState();
			await work(history);
		} finally {
			await history.close();
			unlock();
		}
	} catch (error) {
		logWarning(`${project} keeps its undo steps`, error);
	}
}
