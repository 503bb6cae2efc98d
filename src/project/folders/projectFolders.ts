import {
	localFileExists,
	updateLocalFile,
	writeLocalFile,
} from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFolders,
	localFolderExists,
} from "../../platform/files/localFolders.ts";
import { readStored, storedIn } from "../../platform/files/readStored.ts";
import { isFirefox } from "../../platform/firefox.ts";
import { forgetNotedChanges } from "../history/notedChanges.ts";
import { forgetNotedSteps } from "../history/notedSteps.ts";
import { forgetNotedTake } from "../history/notedTake.ts";
import { noteText } from "../history/notedText.ts";
import { asMap } from "../storedFields.ts";
import {
	currentProjectFolder,
	setCurrentProjectFolder,
} from "./currentProjectFolder.ts";
import { wholeConfig } from "./projectConfig.ts";
import type { ProjectFeatureKind } from "./projectFeatureKind.ts";

/** What a project's config.json tells; features add keys of their own. */
export interface ProjectConfig {
	feature: string;
	name?: string;
	/** The length of its film when the project was closed last. */
	durationsec?: number;
	/** The version of its history that the film shows which was exported last. */
	filmVersion?: number;
	/** So many files are being taken in; still there when the app was closed too soon. */
	picked?: number;
	/** What is written about the template that the film shall become. */
	templateWords?: { name: string; description: string };
	templateApply?: boolean;
	/** The template that it was made of. */
	templateId?: string;
	[key: string]: unknown;
}

const projectsFolder = "projects/";

function projectConfigPath(projectFolder: string): string {
	return `${projectFolder}config.json`;
}

/** Whether lists know it; what was never made whole they don't. */
export const isProject = (projectFolder: string): boolean =>
	localFileExists(projectConfigPath(projectFolder));

/** Undefined when there is none. */
export async function readProjectConfig(
	projectFolder: string,
): Promise<ProjectConfig | undefined> {
	const path = projectConfigPath(projectFolder);
	if (!localFileExists(path)) return undefined;
	return wholeConfig(projectFolder, await readStored(path, asMap));
}

let lastTime = 0;

/** Milliseconds that name something new; never the same twice. */
export function newTime(): number {
	lastTime = Math.max(Date.now(), lastTime + 1);
	return lastTime;
}

/** A folder that no project has had. */
export function newProjectFolder(): string {
	let folder: string;
	do folder = `${projectsFolder}${newTime()}/`;
	while (localFolderExists(folder));
	return folder;
}

/** Makes a new project folder and opens it. */
export async function createProjectFolder(
	config: ProjectConfig,
	folder = newProjectFolder(),
): Promise<string> {
	await writeLocalFile(projectConfigPath(folder), JSON.stringify(config));
	setCurrentProjectFolder(folder);
	// From now on there is work to lose: the browser should not clear it by itself. Firefox
	// asks the user, who is told why before.
	if (!isFirefox()) void navigator.storage.persist();
	return folder;
}

/** Where a finished picture or video is kept beside the projects, by what made it. */
export function newProjectMediaPath(
	kind: ProjectFeatureKind,
	input: string,
	time = newTime(),
): string {
	return `${projectsFolder}${kind}/${time}${extensionOf(input)}`;
}

/** The ending of a file's name with its dot, or nothing: names of the user's may hold anything. */
export function extensionOf(path: string): string {
	return /\.\w+$/.exec(path)?.[0] ?? "";
}

/** Gives a project the name that lists show; its folder keeps its own. */
export function renameProject(
	projectFolder: string,
	name: string,
): Promise<void> {
	return changeProjectConfig(projectFolder, { name });
}

/** Notes for lists how long the project's film is. */
export function noteProjectLength(
	projectFolder: string,
	durationsec: number,
): Promise<void> {
	return changeProjectConfig(projectFolder, { durationsec });
}

/** Changes what lists show of a project, or what follows from how that is now. */
export async function changeProjectConfig(
	projectFolder: string,
	changes:
		| Partial<ProjectConfig>
		| ((config: ProjectConfig) => Partial<ProjectConfig>),
): Promise<void> {
	await updateLocalFile(projectConfigPath(projectFolder), async (file) => {
		if (!file) throw new Error(`No project in ${projectFolder}`);
		const stored = storedIn(await file.text(), asMap);
		const config = wholeConfig(projectFolder, stored);
		const news = typeof changes === "function" ? changes(config) : changes;
		return JSON.stringify({ ...config, ...news });
	});
}

/** Of pages that were closed while they made a project, which no list has ever shown. */
export async function deleteUnfinishedProjects(): Promise<void> {
	const dayAgo = Date.now() - 24 * 3600_000;
	for (const folder of listProjects())
		if (Number(folder.split("/")[1]) < dayAgo && !isProject(folder))
			await deleteProjectFolder(folder);
}

/** The folders of all projects, and of what was begun of some. */
export const listProjects = (): string[] =>
	listLocalFolders(projectsFolder).filter((folder) =>
		/^projects\/\d+\/$/.test(folder),
	);

export async function deleteProjectFolder(
	projectFolder: string,
): Promise<void> {
	if (currentProjectFolder.value === projectFolder)
		setCurrentProjectFolder(undefined);
	await deleteLocalFolder(projectFolder);
	await Promise.all([
		forgetNotedChanges(projectFolder),
		forgetNotedSteps(projectFolder),
		forgetNotedTake(projectFolder),
		noteText(projectFolder, undefined),
	]);
}
