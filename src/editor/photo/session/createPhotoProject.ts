import { importLocalFile } from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import {
	createProjectFolder,
	deleteProjectFolder,
	extensionOf,
} from "../../../project/folders/projectFolders.ts";

/** A new project of a photo that the user picked; it can be opened at once. */
export async function createPhotoProject(photo: File): Promise<string> {
	const folder = await createProjectFolder({ feature: "edit" });
	try {
		const path = `${folder}source${extensionOf(photo.name).toLowerCase()}`;
		const { stored } = await importLocalFile(path, photo);
		stored.catch((error) => logError("A photo could not be copied", error));
		return folder;
	} catch (error) {
		await deleteProjectFolder(folder);
		throw error;
	}
}
