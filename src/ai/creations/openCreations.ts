import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";

/** Shows what tools of one kind have made, with one of it up close. */
export const openCreations = (
	kind: ProjectFeatureKind,
	selectedImagePath?: string,
): Promise<void> =>
	navigateToRoute("page_folder_displayer", {
		folderPath: `projects/${kind}/`,
		selectedImagePath,
	});
