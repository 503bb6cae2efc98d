import { openProject } from "../../home/projects/projectActions.tsx";
import { readProjectItem } from "../../home/projects/projectItem.ts";
import { showProjects } from "../../home/projects/showProjects.tsx";
import { openProjects } from "../../jobs/openProjects.ts";
import { projectFolderOf } from "../../project/folders/currentProjectFolder.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** Whether an open editor has taken the result, so that there is nothing to lead to. */
export const isInSight = (path: string): boolean =>
	openProjects.value.has(projectFolderOf(path) ?? "");

/** Where somebody goes on with a result: its project opens as from home, unless it is open. */
export async function openProjectOf(path: string): Promise<boolean> {
	const [folder] = /^projects\/\d+\//.exec(path) ?? [];
	if (!folder) return false;
	const project = openProjects.value.has(folder)
		? undefined
		: await readProjectItem(folder);
	if (project) openProject(project);
	return true;
}

/** What belongs to no project is shown among all that such tools have made. */
export async function showProjectOf(
	path: string,
	kind: ProjectFeatureKind,
): Promise<void> {
	if (!(await openProjectOf(path))) await showProjects(kind, path);
}

/** Films and photos that belong to no project are seen as large as the screen. */
export async function lookAtResult(
	path: string,
	kind?: ProjectFeatureKind,
): Promise<void> {
	if (isInSight(path) || (await openProjectOf(path))) return;
	const [folderPath] = /^projects\/[a-zA-Z]+\//.exec(path) ?? [];
	return folderPath
		? navigateToRoute("page_folder_displayer_2", {
				folderPath,
				selectedImagePath: path,
			})
		: showProjects(kind, path);
}
