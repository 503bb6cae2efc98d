import { findSource } from "../../editor/photo/session/editSteps.ts";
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
import { readShownStep } from "../../project/history/notedSteps.ts";
import {
	projectStateFilePath,
	storedVersion,
} from "../../project/history/projectStateManager.ts";
import { sizeOfFolder } from "../../project/room/fileSizes.ts";
import { readStyleProject } from "../styles/styleProject.ts";

/** A project as lists show it. */
export interface ProjectItem {
	folder: string;
	/** A video, a photo, or one of them that styles are tried on. */
	kind: Extract<ProjectFeatureKind, "videoEdit" | "edit" | "aiVideoFilter">;
	/** What the user called it. */
	name?: string;
	/** Milliseconds since 1970. */
	created: number;
	edited: number;
	/** How much room its files take. */
	bytes: number;
	/** Its last edits are only noted: the browser has ended too early. */
	isNoted?: boolean;
	/** It fills a template, and opens with its places. */
	isTemplate?: boolean;
	/** The length of its film. */
	seconds?: number;
	/**
	 * What was made of it last: the film that was exported, unless the project was edited since,
	 * or a film or photo in a style.
	 */
	film?: string;
	/** The films or photos that were made in it, the newest first, where there can be several. */
	results?: readonly string[];
	/** What stands for it where that is no picture of an edit. */
	shown?: string;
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
		bytes: sizeOfFolder(folder),
	};
	if (kind === "edit") {
		if (!findSource(folder)) return undefined;
		const shown = await readShownStep(folder);
		return { ...about, kind, edited: shown?.since ?? about.created };
	}
	if (kind === "aiVideoFilter") {
		const project = await readStyleProject(folder);
		const results = project?.results.map(({ path }) => path).reverse();
		const film = results?.[0];
		const shown = film ?? project?.source;
		return (
			project && {
				...about,
				kind,
				edited: (shown && localFileInfo(shown)?.modified) || about.created,
				seconds: project.durationSec,
				results,
				film,
				shown,
			}
		);
	}
	if (kind !== "videoEdit" || !projectHasMedia(folder)) return undefined;
	const film = `${folder}proc/export_final.mp4`;
	const edited =
		localFileInfo(projectStateFilePath(folder))?.modified ?? about.created;
	const isNoted = await hasNotedChanges(folder);
	const isNewest =
		localFileExists(film) &&
		!isNoted &&
		(await storedVersion(folder)) === (config?.filmVersion ?? "none");
	return {
		...about,
		kind,
		edited,
		isNoted,
		isTemplate: config?.templateApply === true,
		seconds: config?.durationsec,
		film: isNewest ? film : undefined,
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
