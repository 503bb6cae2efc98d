import {
	listLocalFiles,
	localFileExists,
	localFileInfo,
} from "../../platform/files/localFiles.ts";
import {
	type ProjectFeatureKind,
	projectFeatureFromName,
} from "../../project/folders/projectFeatureKind.ts";
import {
	type ProjectConfig,
	readProjectConfig,
} from "../../project/folders/projectFolders.ts";
import { hasNotedChanges } from "../../project/history/notedChanges.ts";
import { projectStateFilePath } from "../../project/history/projectStateManager.ts";
import { photoOf } from "./photoCover.ts";

/** A project as lists show it. */
export interface ProjectItem {
	folder: string;
	/** A video or a photo. */
	kind: Extract<ProjectFeatureKind, "videoEdit" | "edit">;
	/** What the user called it. */
	name?: string;
	/** Milliseconds since 1970. */
	created: number;
	edited: number;
	/** Its last edits are only noted: the browser has ended too early. */
	isNoted?: boolean;
	/** The length of its film. */
	seconds?: number;
	/** What can be saved: the film as it was exported last, or the photo as it is. */
	result?: string;
}

/** Nothing for a folder that holds no project with media in it. */
export async function readProjectItem(
	folder: string,
): Promise<ProjectItem | undefined> {
	const config = await readProjectConfig(folder);
	const kind = projectFeatureFromName(config?.feature);
	const about = {
		folder,
		name: config?.name || undefined,
		created: Number(folder.split("/")[1]),
	};
	if (kind === "edit") {
		const photo = await photoOf(folder);
		return photo
			? {
					...about,
					kind,
					edited: localFileInfo(photo)?.modified ?? about.created,
					result: photo,
				}
			: undefined;
	}
	if (kind !== "videoEdit" || !projectHasMedia(folder)) return undefined;
	const film = `${folder}proc/export_final.mp4`;
	return {
		...about,
		kind,
		edited:
			localFileInfo(projectStateFilePath(folder))?.modified ?? about.created,
		isNoted: await hasNotedChanges(folder),
		seconds: config?.durationsec,
		result: localFileExists(film) ? film : undefined,
	};
}

export function isVideoProject(config: ProjectConfig | undefined): boolean {
	return projectFeatureFromName(config?.feature) === "videoEdit";
}

/**
 * A page that closed right after a file was picked leaves a project without any. Once it was
 * measured, there is something to edit, and the editor asks for the file again.
 */
export function projectHasMedia(folder: string): boolean {
	return listLocalFiles(`${folder}proc/clips/`).some((path) =>
		/\/(video\.mp4|image[^/]*|info\.json)$/.test(path),
	);
}
