import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import { clipVersionFolder } from "../../project/clips/clipFiles.ts";
import { setCurrentProjectFolder } from "../../project/folders/currentProjectFolder.ts";
import {
	createProjectFolder,
	extensionOf,
} from "../../project/folders/projectFolders.ts";
import {
	type MediaProbe,
	nameOf,
	type PickedMedia,
	prepareClipMedia,
	storePicked,
} from "./clipMedia.ts";

/**
 * Makes a new project from a picked video or photo and gives its folder. The file is
 * written once: the project's source and its first clip share the bytes.
 */
export async function createVideoProject(
	picked: PickedMedia,
	engine: MediaProbe,
): Promise<string> {
	const folder = await createProjectFolder({ feature: "videoEdit" });
	try {
		const source = `${folder}source${extensionOf(nameOf(picked))}`;
		await storePicked(picked, source);
		const clip = clipVersionFolder("clip_0", 0, folder);
		await prepareClipMedia(clip, source, engine);
		return folder;
	} catch (error) {
		setCurrentProjectFolder(undefined);
		await deleteLocalFolder(folder);
		throw error;
	}
}
