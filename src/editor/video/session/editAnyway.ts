import { logWarning } from "../../../platform/log/appLog.ts";
import { isProject } from "../../../project/folders/projectFolders.ts";
import type { ProjectState } from "../../../project/projectDocument.ts";
import { inFreeProject } from "../../../project/projectLock.ts";
import { type OpenProject, shownProject } from "../film/openProject.ts";
import { editStoredProject } from "./storedProject.ts";

/** An editor may be opening it, or another tab has it. */
const lookAgainMs = 1000;

/**
 * An edit with media that took a while to come, such as a video that had to be converted: the
 * film gets them, also when its user has left it meanwhile, or opened it again.
 */
export async function editAnyway(
	session: OpenProject,
	label: string | undefined,
	change: (project: ProjectState) => ProjectState,
): Promise<void> {
	const { projectFolder, engine, closed } = session;
	const editStored = async () => {
		if (isProject(projectFolder))
			await editStoredProject(projectFolder, engine, label, change);
		else logWarning(`${projectFolder} is gone, and so is what was picked`);
	};
	for (;;) {
		const open = closed.aborted ? shownProject(engine) : session;
		if (open?.projectFolder === projectFolder) return open.edit(label, change);
		const signal = AbortSignal.timeout(lookAgainMs);
		try {
			return await inFreeProject(projectFolder, signal, editStored);
		} catch (error) {
			if (error !== signal.reason) throw error;
		}
	}
}
