import { prepareClipMedia } from "../../editor/video/media/clipMedia.ts";
import { makeSavedCard } from "../../media/gallery/savedCard.ts";
import { readyCompositorEngine } from "../../native/compositorEngine.ts";
import { copyLocalFile } from "../../platform/files/localFiles.ts";
import { deleteLocalFolder } from "../../platform/files/localFolders.ts";
import {
	createProjectFolder,
	deleteProjectFolder,
	newProjectFolder,
} from "../../project/folders/projectFolders.ts";
import { styleSource } from "./styleProject.ts";

export { processPicked } from "../../editor/jobs/processPicked.tsx";

/** A new project of a film or photo that the user tries styles on: gives its folder; when the file can't be used, this fails with a sentence for the user. */
export async function beginStyleProject(picked: File): Promise<string> {
	const engine = await readyCompositorEngine();
	const folder = newProjectFolder();
	const work = `${folder}in/`;
	try {
		const { path, isImage, info } = await prepareClipMedia(
			work,
			picked,
			engine,
		);
		const kind = isImage ? "image" : "video";
		const source = styleSource(folder, kind);
		await copyLocalFile(path, source);
		await deleteLocalFolder(work);
		await createProjectFolder(
			{
				feature: "aiVideoFilter",
				imagetype: "none",
				inputtype: kind,
				durationsec: isImage ? undefined : info.durationSec,
			},
			folder,
		);
		// Home shows it until there is a result.
		void makeSavedCard(source);
		return folder;
	} catch (error) {
		await deleteProjectFolder(folder);
		throw error;
	}
}
