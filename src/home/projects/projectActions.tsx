/*
 * Carries out what a tap on a project or saved item asks for: open, rename or delete. Questions
 * come first and the work after them, mostly inside processUi. Deleting a project passes three
 * hurdles in order: the user's consent, consent to stop its running jobs, and the project's lock.
 */
import { agreesToStop } from "../../jobs/agreesToStop.ts";
import { jobsOf } from "../../jobs/followJobs.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { deleteSaved } from "../../media/gallery/savedCard.ts";
import { openLocalFile } from "../../platform/files/localFiles.ts";
import {
	deleteProjectFolder,
	renameProject,
} from "../../project/folders/projectFolders.ts";
import { lockProject, ProjectInUseError } from "../../project/projectLock.ts";
import {
	showTextInputDialog,
	showTwoActionDialog,
} from "../../ui/overlay/questions.tsx";
import { processUi, succeeds } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { navigateToRoute } from "../../ui/routes/routes.tsx";
import { openPhotoEditorWith } from "../picker/editPickedPhoto.ts";
import type { ProjectItem } from "./projectItem.ts";
import { projectLabel } from "./projectTexts.ts";
import type { SavedItem } from "./savedMedia.ts";

/** Opens a project where it was left: in an editor, with its places, or with its styles. */
export function openProject({
	folder,
	kind,
	isTemplate,
}: Pick<ProjectItem, "folder" | "kind" | "isTemplate">): void {
	if (kind === "aiVideoFilter") {
		void navigateToRoute("page_result_aivideofilter", {
			projectFolder: folder,
		});
		return;
	}
	// A template is addressed by the second part of its folder: "a/b/" gives "b". The other kinds
	// pass the whole folder.
	void processUi(() =>
		isTemplate
			? navigateToRoute("page_template_apply", {
					applyId: folder.split("/")[1],
				})
			: navigateToRoute("page_editor_init", {
					projectFolder: folder,
					isVideo: kind === "videoEdit",
				}),
	);
}

/** What was saved begins a project of its own. */
export function openSaved({
	path,
	isVideo,
}: Pick<SavedItem, "path" | "isVideo">): void {
	void processUi(async () => {
		// A photo is handed over as an opened file, a video as its path. The code for videos is
		// loaded only when one is opened.
		if (!isVideo) return openPhotoEditorWith(await openLocalFile(path));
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
	// An empty, cancelled or unchanged name writes nothing.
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
	if (!agrees) return;
	// Asks about one job after another; the first refusal ends it before anything is deleted.
	for (const job of jobsOf(project.folder))
		if (!(await agreesToStop(job))) return;
	await processUi(() => deleteUnopened(project.folder));
}

/** Tells whether it is deleted. */
export async function askToDeleteSaved(path: string): Promise<boolean> {
	const agrees = await showTwoActionDialog({
		title: appStrings.deleteItemQuestion,
		confirmLabel: appStrings.deleteLabel,
		danger: true,
	});
	// After a refusal nothing is deleted and the answer is false; otherwise it tells whether the
	// deletion succeeded.
	return agrees && succeeds(() => deleteSaved(path));
}

/** A project that another tab is editing would come back with its next edit. */
async function deleteUnopened(folder: string): Promise<void> {
	// Only the error for a project in use becomes a message for the user; others are passed on as
	// they are.
	const unlock = await lockProject(folder).catch((error) => {
		throw error instanceof ProjectInUseError
			? new UserMessageError(appStrings.projectInUse)
			: error;
	});
	// The lock is held until the deletion has ended, and is given back even if that fails.
	await deleteProjectFolder(folder).finally(unlock);
}
