import { appStrings } from "../../l10n/appStrings.ts";
import {
	copyLocalFile,
	listLocalFiles,
	localContentOf,
} from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import type { ProjectFeatureKind } from "../../project/folders/projectFeatureKind.ts";
import { newProjectMediaPath } from "../../project/folders/projectFolders.ts";
import { showSuccessToast } from "../../ui/overlay/toasts.ts";
import { succeeds } from "../../ui/process/processUi.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import { OutgoingFile } from "../outgoing/outgoingFile.ts";
import { projectNameOf } from "../outgoing/resultFileName.ts";
import { resultsGiven } from "./resultsGiven.ts";
import { makeSavedCard } from "./savedCard.ts";
import { saveFileToGallery } from "./saveFileToGallery.ts";

/**
 * Gives the user a finished photo or video as a file of their own, and tells them how
 * that went. Call it straight from a tap. True when they have it.
 */
export function saveResultToDevice(
	kind: ProjectFeatureKind,
	path: string,
): Promise<boolean> {
	return succeeds(async (report) => {
		const file = await OutgoingFile.open(path);
		const outcome = await saveFileToGallery(file, report);
		if (outcome === "cancelled")
			throw new UserMessageError(appStrings.nothingSaved);
		await keepInApp(kind, path);
		if (outcome !== "shared")
			void showSuccessToast(successText(file, outcome === "downloaded"));
		resultsGiven.notify();
	});
}

/** Edited results stay in the app too: their project may be edited on, or deleted. */
async function keepInApp(
	kind: ProjectFeatureKind,
	path: string,
): Promise<void> {
	if (kind !== "edit" && kind !== "videoEdit") return;
	const target = newProjectMediaPath(kind, path);
	const folder = target.slice(0, target.lastIndexOf("/") + 1);
	const content = localContentOf(path);
	if (listLocalFiles(folder).some((kept) => localContentOf(kept) === content))
		return;
	try {
		await copyLocalFile(path, target);
	} catch (error) {
		logWarning(`Failed to copy file from ${path} to ${target}`, error);
		return;
	}
	void makeSavedCard(target, await projectNameOf(path));
}

function successText({ type }: File, isDownload: boolean): string {
	if (isDownload) return appStrings.savingToDownloads;
	const isVideo = type.startsWith("video/");
	return isVideo ? appStrings.videoSaved : appStrings.photoSaved;
}
