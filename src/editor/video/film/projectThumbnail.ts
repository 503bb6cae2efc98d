import { localFileInfo } from "../../../platform/files/localFiles.ts";
import { listLocalFiles } from "../../../platform/files/localFolders.ts";
import { projectStateFilePath } from "../../../project/history/projectStateManager.ts";
import { facesFolder } from "../faces/facesFolder.ts";

export function projectThumbnailPath(projectFolder: string): string {
	return `${projectFolder}proc/0.png`;
}

/** The project's picture; nothing while the film looks different by now. */
export function projectThumbnail(projectFolder: string): string | undefined {
	const path = projectThumbnailPath(projectFolder);
	const made = localFileInfo(path)?.modified;
	// Edits change its look, and so do faces that were found and are to be blurred.
	const looks = [
		projectStateFilePath(projectFolder),
		...listLocalFiles(facesFolder(projectFolder)),
	];
	const isOld = (made: number) =>
		looks.some((look) => (localFileInfo(look)?.modified ?? 0) > made);
	return made === undefined || isOld(made) ? undefined : path;
}
