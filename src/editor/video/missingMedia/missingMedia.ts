import {
	copyLocalFile,
	deleteLocalFile,
} from "../../../platform/files/localFiles.ts";
import {
	type LostFile,
	listLostFiles,
} from "../../../platform/files/lostFiles.ts";
import { clipsFolder } from "../../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	loadVideoInfo,
	type VideoInfo,
} from "../../../project/clips/videoInfo.ts";
import {
	type ProjectState,
	trackNames,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { measureVideo, storePicked } from "../media/clipMedia.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { ItemFiles } from "../sync/itemFiles.ts";

/** A file of the user's that did not come in whole, with the items that should show it. */
export interface MissingMedia extends LostFile {
	items: TimelineItem[];
}

/** What the user has to pick again before the project is whole. */
export function missingMedia(
	projectFolder: string,
	project: ProjectState,
): MissingMedia[] {
	const lostFiles = listLostFiles(clipsFolder(projectFolder));
	if (!lostFiles.length) return [];
	const files = new ItemFiles(projectFolder);
	const items = trackNames.flatMap((track) => project[track]);
	return lostFiles.flatMap((file) => {
		const lost = new Set(file.paths.map((path) => files.localPath(path)));
		const waiting = items.filter(
			(item) =>
				lost.has(files.mediaPath(item)) || lost.has(files.soundPath(item)),
		);
		return waiting.length ? { ...file, items: waiting } : [];
	});
}

/**
 * Takes what the user picked for a missing file. The same one goes where it was, so that
 * all edits and undo steps fit; another one replaces it in each item.
 */
export async function bringMissingMedia(
	session: EditorSession,
	{ paths, items }: MissingMedia,
	picked: File,
): Promise<void> {
	const arrived = `${session.projectFolder}proc/arrived`;
	await storePicked(picked, arrived);
	try {
		const known = await storedInfo(paths);
		const info = await measureVideo(arrived, session.engine).catch(() => {});
		if (!known || (info && isSameVideo(info, known)))
			for (const path of paths) await copyLocalFile(arrived, path);
		else
			for (const { clipId } of items)
				await session.replaceItemMedia(clipId, picked);
	} finally {
		await deleteLocalFile(arrived);
	}
}

/** What was measured when the file was first picked. */
async function storedInfo(
	paths: readonly string[],
): Promise<VideoInfo | undefined> {
	for (const path of paths) {
		const folder = path.slice(0, path.lastIndexOf("/") + 1);
		const info = await loadVideoInfo(infoJsonPathIn(folder)).catch(() => {});
		if (info) return info;
	}
	return undefined;
}

/** Some phones hand out the same film in another size each time. */
function isSameVideo(a: VideoInfo, b: VideoInfo): boolean {
	const shape = (info: VideoInfo) => info.realWidth / info.realHeight;
	return (
		Math.abs(a.durationSec - b.durationSec) < 0.2 &&
		Math.abs(shape(a) - shape(b)) < 0.02
	);
}
