import { beginPhotoProject } from "./beginPhotoProject.ts";

/** A new project of a photo, when it can be opened. */
export async function createPhotoProject(photo: File): Promise<string> {
	const { folder, made } = beginPhotoProject(photo);
	await made;
	return folder;
}
