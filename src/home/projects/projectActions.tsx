import { processUi } from "../../app/processUi.ts";
import { navigateToRoute } from "../../app/routes.tsx";
import { UserMessageError } from "../../app/uiErrors.ts";
import {
	lockProject,
	ProjectInUseError,
} from "../../editor/session/projectLock.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import {
	deleteProjectFolder,
	renameProject,
} from "../../project/folders/projectFolders.ts";
import {
	showTextInputDialog,
	showTwoActionDialog,
} from "../../ui/overlay/questions.tsx";
import type { ProjectItem } from "./projectItem.ts";

export function openProject({ folder }: ProjectItem): void {
	void processUi(() =>
		navigateToRoute("page_editor_init", { projectFolder: folder }),
	);
}

export async function askForProjectName({
	folder,
	name,
}: ProjectItem): Promise<void> {
	const text = await showTextInputDialog({
		title: appStrings.renameProject,
		text: name,
		maxLength: 80,
	});
	if (text) await processUi(() => renameProject(folder, text));
}

export async function askToDeleteProject({
	folder,
}: ProjectItem): Promise<void> {
	const agrees = await showTwoActionDialog({
		title: appStrings.deleteProjectQuestion,
		confirmLabel: appStrings.deleteLabel,
		danger: true,
	});
	if (agrees) await processUi(() => deleteUnopened(folder));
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
