import { importLocalFile } from "../../../platform/files/localFiles.ts";
import { logError } from "../../../platform/log/appLog.ts";
import {
	createProjectFolder,
	deleteProjectFolder,
	extensionOf,
	newProjectFolder,
} from "../../../project/folders/projectFolders.ts";

const inMaking = new Map<string, Promise<void>>();

/** Whoever opens a project waits until its photo is there. */
export async function whenPhotoIsThere(projectFolder: string): Promise<void> {
	await inMaking.get(projectFolder);
}

interface PhotoProjectInMaking {
	folder: string;
	/** Fails when the photo can't be stored; then no folder is left. */
	made: Promise<void>;
}

/** A new project of a photo that the user picked. Gives its folder before anything is in it. */
export function beginPhotoProject(photo: File): PhotoProjectInMaking {
	const folder = newProjectFolder();
	const made = storeSource(folder, photo).finally(() =>
		inMaking.delete(folder),
	);
	inMaking.set(folder, made);
	made.catch(() => {});
	return { folder, made };
}

async function storeSource(folder: string, photo: File): Promise<void> {
	try {
		await createProjectFolder({ feature: "edit" }, folder);
		const path = `${folder}source${extensionOf(photo.name).toLowerCase()}`;
		const { stored } = await importLocalFile(path, photo);
		stored.catch((error) => logError("A photo could not be copied", error));
	} catch (error) {
		await deleteProjectFolder(folder);
		throw error;
	}
}
