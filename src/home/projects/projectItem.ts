import { projectThumbnailPath } from "../../editor/video/session/projectThumbnail.ts";
import {
	listLocalFiles,
	localFileExists,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import { projectFeatureFromName } from "../../project/folders/projectFeatureKind.ts";
import {
	type ProjectConfig,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";

/** A project as lists show it. */
export interface ProjectItem {
	folder: string;
	/** What the user called it. */
	name?: string;
	/** Milliseconds since 1970. */
	created: number;
	edited: number;
	/** A picture or video that stands for it. */
	preview?: string;
	/** The length of its film, once the project has been closed. */
	seconds?: number;
	/** The film as it was exported last; the project may have changed since. */
	film?: string;
}

/** Nothing for a folder that holds no project with media in it. */
export async function readProjectItem(
	folder: string,
): Promise<ProjectItem | undefined> {
	const config = await readProjectConfig(folder);
	if (!isVideoProject(config) || !projectHasMedia(folder)) return undefined;
	const created = Number(folder.split("/")[1]);
	const edited =
		localFileInfo(projectStateFilePath(folder))?.modified ?? created;
	const film = `${folder}proc/export_final.mp4`;
	return {
		folder,
		name: config?.name || undefined,
		created,
		edited,
		preview: previewOf(folder),
		seconds: config?.durationsec,
		film: localFileExists(film) ? film : undefined,
	};
}

export function isVideoProject(config: ProjectConfig | undefined): boolean {
	return projectFeatureFromName(config?.feature) === "videoEdit";
}

/** A page that closed before a picked file was copied leaves a project without any. */
export function projectHasMedia(folder: string): boolean {
	return listLocalFiles(`${folder}proc/clips/`).some((path) =>
		/\/(video\.mp4|image[^/]*)$/.test(path),
	);
}

function previewOf(folder: string): string | undefined {
	const thumbnail = projectThumbnailPath(folder);
	if (localFileExists(thumbnail)) return thumbnail;
	return listLocalFiles(folder).find((path) =>
		path.startsWith(`${folder}source.`),
	);
}
