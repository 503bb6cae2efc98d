import { scaledPicture } from "../../../media/scaledPicture.ts";
import type { CompositorController } from "../../../native/compositorController.ts";
import { updateLocalFile } from "../../../platform/files/localFiles.ts";
import { projectThumbnailPath } from "../film/projectThumbnail.ts";
import { filmOf } from "../sync/filmOf.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import { storedProject } from "./storedProject.ts";

const widestPixels = 640;

/**
 * Stores the first picture of a project's film, as it is edited, as the one that stands for
 * it. When somebody edits it meanwhile, this goes on once they have left.
 */
export async function storeProjectThumbnail(
	projectFolder: string,
	engine: CompositorController,
): Promise<void> {
	await updateLocalFile(projectThumbnailPath(projectFolder), async () => {
		await whenAtRest(engine);
		const project = await storedProject(projectFolder, engine);
		const files = new ItemFiles(projectFolder);
		await files.load(project);
		const picture = await engine.pictureOf(filmOf(project, files));
		return scaledPicture(picture, widestPixels, "image/png");
	});
}

/** Whoever edits a film gets all that the device can do. */
function whenAtRest({ state }: CompositorController): Promise<void> {
	return new Promise((resolve) => {
		const look = () => {
			if (state.value !== "idle") return;
			stop();
			resolve();
		};
		const stop = state.listen(look);
		look();
	});
}
