import { showProjects } from "../../home/projects/showProjects.tsx";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** Films and photos that belong to no project are seen as large as the screen. */
export function lookAtResult(
	path: string,
	kind?: ProjectFeatureKind,
): Promise<void> {
	const [folderPath] = /^projects\/[a-zA-Z]+\//.exec(path) ?? [];
	return folderPath
		? navigateToRoute("page_folder_displayer_2", {
				folderPath,
				selectedImagePath: path,
			})
		: showProjects(kind, path);
}
