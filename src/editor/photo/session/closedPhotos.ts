import { listLocalFiles } from "../../../platform/files/localFiles.ts";
import { logWarning } from "../../../platform/log/appLog.ts";
import { projectFeatureFromName } from "../../../project/folders/projectFeatureKind.ts";
import {
	listProjects,
	readProjectConfig,
} from "../../../project/folders/projectFolders.ts";
import { lockProject } from "../../../project/projectLock.ts";
import { findSource } from "./editSteps.ts";
import { restPhoto } from "./restPhoto.ts";

/** Takes away the pictures of steps that can be drawn again, where the app was ended before it could. */
export async function restClosedPhotos(): Promise<void> {
	for (const project of await photosWithPictures())
		await whileClosed(project, () => restPhoto(project));
}

/** Those that keep pictures of their steps. */
export async function photosWithPictures(): Promise<string[]> {
	const photos: string[] = [];
	for (const project of listProjects()) {
		const files = listLocalFiles(`${project}proc/`);
		if (!files.some((path) => /\/\d+\.png$/.test(path))) continue;
		const config = await readProjectConfig(project);
		const isPhoto = projectFeatureFromName(config?.feature) === "edit";
		if (isPhoto && findSource(project)) photos.push(project);
	}
	return photos;
}

/** Photos that are open are left alone. */
export async function whileClosed(
	project: string,
	work: () => Promise<void>,
): Promise<void> {
	try {
		const unlock = await lockProject(project, { briefly: true });
		await work().finally(unlock);
	} catch (error) {
		logWarning(`${project} keeps its pictures`, error);
	}
}
