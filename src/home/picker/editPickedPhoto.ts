import { showFirst } from "../../editor/photo/picture/firstPhoto.ts";
import { beginPhotoProject } from "../../editor/photo/session/beginPhotoProject.ts";
import { unusableClip } from "../../editor/video/media/pickedClipError.ts";
import { isCommonPhoto } from "../../media/gallery/isCommonPhoto.ts";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import {
	preparePhotoEngine,
	readPhotoAhead,
} from "../../native/photoEngine.ts";
import { localFolderExists } from "../../platform/files/localFolders.ts";
import type { Feature } from "../../project/feature.ts";
import { processUi } from "../../ui/process/processUi.ts";
import { navigateToRoute, prepareRoute } from "../../ui/routes/routes.tsx";

/**
 * From a tap to the open photo editor: the user chooses a photo to work on. A tool can be open
 * from the start.
 */
export async function editPickedPhoto(firstTool?: Feature): Promise<void> {
	prepareRoute("page_editor_init", { isVideo: false });
	preparePhotoEngine();
	const [photo] = await pickMedia("image/*");
	if (photo) await processUi(() => openPhotoEditorWith(photo, firstTool));
}

/**
 * Opens the photo editor on a new project of a photo; ends when the editor closes. When the
 * photo can't be read, it closes at once and this fails with a sentence for the user.
 */
export async function openPhotoEditorWith(
	photo: File,
	firstTool?: Feature,
): Promise<void> {
	const { folder, made } = beginPhotoProject(photo);
	showFirst(photo, folder);
	readPhotoAhead(photo, folder);
	await Promise.all([
		made,
		navigateToRoute("page_editor_init", {
			projectFolder: folder,
			isVideo: false,
			appState: firstTool,
		}),
	]);
	if (localFolderExists(folder)) return;
	if (!photo.size) throw unusableClip("empty");
	throw unusableClip((await isCommonPhoto(photo)) ? "damaged" : "unsupported");
}
