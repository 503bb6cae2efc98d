import { processUi } from "../../app/processUi.ts";
import { navigateToRoute } from "../../app/routes.tsx";
import { UserMessageError } from "../../app/uiErrors.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { deleteSavedFilm } from "../../media/gallery/savedFilm.ts";
import {
	deleteProjectFolder,
	renameProject,
} from "../../project/folders/projectFolders.ts";
import { lockProject, ProjectInUseError } from "../../project/projectLock.ts";
import {
	showTextInputDialog,
	showTwoActionDialog,
} from "../../ui/overlay/questions.tsx";
import type { ProjectItem } from "./projectItem.ts";
import { projectLabel } from "./projectTexts.ts";

export function openProject({ folder }: ProjectItem): void {
	void processUi(() =>
		navigateToRoute("page_editor_init", { projectFolder: folder }),
	);
}

/** A saved film begins a project of its own. */
export function openFilm(path: string): void {
	void processUi(async () => {
		const { openEditorWith } = await import("../picker/openEditorWith.ts");
		await openEditorWith(path);
	});
}

export async function askForProjectName(project: ProjectItem): Promise<void> {
	const label = projectLabel(project);
	const name = await showTextInputDialog({
		title: appStrings.renameProject,
		text: label,
		maxLength: 80,
	});
	if (name && name !== label)
		await processUi(() => renameProject(project.folder, name));
}

export async function askToDeleteProject(project: ProjectItem): Promise<void> {
	const agrees = await showTwoActionDialog({
		title: projectLabel(project),
		message: appStrings.deleteProjectQuestion,
		confirmLabel: appStrings.deleteLabel,
		danger: true,
	});
	if (agrees) await processUi(() => deleteUnopened(project.folder));
}

export async function askToDeleteFilm(path: string): Promise<void> {
	const agrees = await showTwoActionDialog({
		title: appStrings.deleteItemQuestion,
		confirmLabel: appStrings.deleteLabel,
		danger: true,
	});
	if (agrees) await processUi(() => deleteSavedFilm(path));
}

/** A project that another tab is editing would come back with its next edit. */
async function deleteUnopened(folder: string): Promise<void> {
	const unlock = await lockProject(folder).catch((error) => {
		throw error instanceof ProjectInUseError
			? new UserMessageError(appStrings.projectInUse)
			: error;
	});
	await deleteProjectFolder(folder).finally(unlock);
}
