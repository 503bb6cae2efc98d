import { showProjects } from "../../home/projects/showProjects.tsx";
import { openProjects } from "../../jobs/openProjects.ts";
import { projectFolderOf } from "../../project/folders/currentProjectFolder.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** Whether an open editor has taken the result, so that there is nothing to lead to. */
export const isInSight = (path: string): boolean =>
	openProjects.value.has(projectFolderOf(path) ?? "");

/** Films and photos that belong to no project are seen as large as the screen. */
export async function lookAtResult(
	path: string,
	kind?: ProjectFeatureKind,
): Promise<void> {
	if (isInSight(path)) return;
	const [folderPath] = /^projects\/[a-zA-Z]+\//.exec(path) ?? [];
	return folderPath
		? navigateToRoute("page_folder_displayer_2", {
				folderPath,
				selectedImagePath: path,
			})
		: showProjects(kind, path);
}
