import { localFileExists } from "../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFiles,
	listLocalFolders,
} from "../../platform/files/localFolders.ts";
import { listLostFiles } from "../../platform/files/lostFiles.ts";
import { currentProjectFolder } from "../folders/currentProjectFolder.ts";
import { hasUnreadableHistory } from "../history/unreadableHistory.ts";
import { type Tracks, trackNames } from "../projectDocument.ts";

function openProject(): string {
	const folder = currentProjectFolder.value;
	if (!folder) throw new Error("No project is open");
	return folder;
}

/** Jobs outlive a change of project, so they name theirs; others mean the open one. */
export function clipsFolder(projectFolder = openProject()): string {
	return `${projectFolder}proc/clips/`;
}

export function clipFolderOf(clipId: string, projectFolder?: string): string {
	return `${clipsFolder(projectFolder)}${clipId}/`;
}

export function clipVersionFolder(
	clipId: string,
	version: number,
	projectFolder?: string,
): string {
	return `${clipFolderOf(clipId, projectFolder)}${version}/`;
}

export function videoFileOf(versionFolder: string): string {
	return `${versionFolder}video.mp4`;
}

export function clipVideoPath(
	clipId: string,
	version: number,
	projectFolder?: string,
): string {
	return videoFileOf(clipVersionFolder(clipId, version, projectFolder));
}

/**
 * The media of a clip version: its video, or its picture; none when there is neither.
 * What was lost on its way still has its place.
 */
export function clipMediaPath(
	clipId: string,
	version: number,
	projectFolder?: string,
): string | undefined {
	const folder = clipVersionFolder(clipId, version, projectFolder);
	const video = videoFileOf(folder);
	if (localFileExists(video)) return video;
	const isPicture = (path: string) =>
		/^image[^/]*$/.test(path.slice(folder.length));
	return (
		listLocalFiles(folder).find(isPicture) ?? listLostFiles(folder)[0]?.paths[0]
	);
}

/** Clip versions on their way into a film, which no step of it shows yet. */
const arriving = new Set<string>();

/** Nobody takes the folder of a clip version for a leftover until this has ended. */
export async function whileArriving<T>(
	versionFolders: readonly string[],
	work: () => Promise<T>,
): Promise<T> {
	for (const folder of versionFolders) arriving.add(folder);
	try {
		return await work();
	} finally {
		for (const folder of versionFolders) arriving.delete(folder);
	}
}

/** The folders of all clip versions that steps show, or will show soon. */
export function usedClipVersions(
	projectFolder: string,
	steps: readonly Tracks[],
): Set<string> {
	const clips = clipsFolder(projectFolder);
	const used = new Set(arriving);
	const keep = (path = "") => {
		const version = versionFolderOf(path, clips);
		if (version) used.add(version);
	};
	for (const step of steps)
		for (const item of trackNames.flatMap((track) => step[track])) {
			keep(clipVideoPath(item.clipId, item.activeVersion, projectFolder));
			keep(clipVideoPath(item.clipId, item.thumbnailVersion, projectFolder));
			keep(item.imageSourcePath);
			keep(item.mediaOverlayPath);
			keep(item.audioFilePath);
		}
	return used;
}

/**
 * Deletes the clip versions that no undo step shows any more. The first clip stays, for
 * a project without steps opens by it, and so does everything while an unreadable history is kept.
 */
export async function deleteUnusedClipVersions(
	projectFolder: string,
	steps: readonly Tracks[],
): Promise<void> {
	if (hasUnreadableHistory(projectFolder)) return;
	const clips = clipsFolder(projectFolder);
	const used = usedClipVersions(projectFolder, steps);
	used.add(clipVersionFolder("clip_0", 0, projectFolder));
	const isVersion = (folder: string) =>
		versionFolderOf(folder, clips) === folder;
	const lost = listLostFiles(clips).flatMap(({ paths }) => paths);
	const folders = [
		...listLocalFolders(clips).filter(isVersion),
		...lost.flatMap((path) => versionFolderOf(path, clips) ?? []),
	];
	for (const folder of new Set(folders))
		if (!used.has(folder)) await deleteLocalFolder(folder);
}

/** The folder of the clip version that a path names or lies in. */
function versionFolderOf(path: string, clips: string): string | undefined {
	const inside = path.startsWith(clips) ? path.slice(clips.length) : "";
	const version = /^[^/]+\/[^/]+\//.exec(inside)?.[0];
	return version && clips + version;
}
