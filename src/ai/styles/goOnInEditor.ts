/*
 * Makes an editor project out of a style's result and opens the editor on it. The kind of the
 * result, not that of the source, decides between `filmProject` and `photoProject`. Both close
 * their session or history before they give back the folder, as the editor is told only the folder
 * and the kind and opens the project by itself.
 */
import {
	resultEdit,
	sizeOfPicture,
} from "../../editor/photo/serverJobs/resultEdit.ts";
import { beginPhotoProject } from "../../editor/photo/session/beginPhotoProject.ts";
import { PhotoHistory } from "../../editor/photo/session/photoHistory.ts";
import { workFolder } from "../../editor/photo/session/restPhoto.ts";
import { makeVersion } from "../../editor/video/clipJobs/byPhone/makeVersion.ts";
import { keepPlainMedia } from "../../editor/video/clipJobs/byPhone/plainMedia.ts";
import { createVideoProject } from "../../editor/video/session/createVideoProject.ts";
import { EditorSession } from "../../editor/video/session/editorSession.ts";
import type {
	StyleProject,
	StyleResult,
} from "../../home/styles/styleProject.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { mediaKindOfPath } from "../../media/view/mediaKind.ts";
import { readyCompositorEngine } from "../../native/compositorEngine.ts";
import {
	copyLocalFile,
	openLocalFile,
} from "../../platform/files/localFiles.ts";
import { deleteProjectFolder } from "../../project/folders/projectFolders.ts";
import { navigateToRoute, prepareRoute } from "../../ui/routes/routes.tsx";

/**
 * Opens an editor on the film or photo as it was, with the style as its first step: undo
 * brings back what was there. Where a photo has become a film, that is a film of its own. Ends
 * when the editor closes.
 */
export async function goOnInEditor(
	{ source }: StyleProject,
	result: StyleResult,
): Promise<void> {
	const isVideo = mediaKindOfPath(result.path) === "video";
	// Needs only the kind, so it can come before the project is made.
	prepareRoute("page_editor_init", { isVideo });
	const projectFolder = await (isVideo ? filmProject : photoProject)(
		source,
		result,
	);
	await navigateToRoute("page_editor_init", { projectFolder, isVideo });
}

async function filmProject(
	source: string,
	{ path, style, part }: StyleResult,
): Promise<string> {
	const engine = await readyCompositorEngine();
	// Here the result's path goes in, not the source's: a photo gives no earlier film that undo
	// could return to.
	if (mediaKindOfPath(source) !== "video")
		return createVideoProject(path, engine);
	const folder = await createVideoProject(source, engine);
	const session = await EditorSession.open(folder, engine);
	try {
		const [clip] = session.project.value.videoClips;
		await makeVersion(session, {
			clipIds: [clip?.clipId ?? ""],
			tool: "aiEditCommon",
			title: appStrings.styles,
			alongWith: (item) => ({ ...item, lastAiEditPrompt: style }),
			// The film is made already, so this only copies it to where the version belongs, and
			// then hands both paths on with the style and part.
			make: async ({ from, to }) => {
				await copyLocalFile(path, to);
				await keepPlainMedia(from, to, style, part);
			},
		});
	} finally {
		// Runs after a failure too, and the error still reaches the caller.
		await session.close();
	}
	return folder;
}

async function photoProject(
	source: string,
	{ path }: StyleResult,
): Promise<string> {
	const photo = await openLocalFile(source);
	const { folder, made } = beginPhotoProject(photo);
	// The folder's name is known at once, but its content only when `made` is done, so the history
	// is read after that.
	await made;
	try {
		const history = await PhotoHistory.read(folder);
		// What it does not know is cleared away at first.
		await history.whenStored();
		const drawn = `${workFolder(folder)}style.png`;
		await copyLocalFile(path, drawn);
		// Measured on the source, so the edit gets the size of the photo as it was, even if the
		// styled picture has another.
		const size = await sizeOfPicture(source);
		history.add("aiVideoEdit", await resultEdit(drawn, size));
		await history.close();
	} catch (error) {
		// Without this a half-made project would stay behind; the caller still gets the error.
		await deleteProjectFolder(folder);
		throw error;
	}
	return folder;
}
