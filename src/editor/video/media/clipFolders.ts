import type { Steadying } from "../../../../engine/steady/steadyViews.ts";
import type { FilmPart } from "../../../jobs/appJob.ts";
import {
	copyLocalFile,
	localFileExists,
	writeLocalFile,
} from "../../../platform/files/localFiles.ts";
import {
	deleteLocalFolder,
	listLocalFiles,
} from "../../../platform/files/localFolders.ts";
import {
	clipFolderOf,
	clipVersionFolder,
	clipVideoPath,
} from "../../../project/clips/clipFiles.ts";
import {
	loadSteadying,
	steadyingPathOf,
} from "../../../project/clips/steadyingFile.ts";
import { infoJsonPathIn } from "../../../project/clips/videoInfo.ts";
import { extensionOf } from "../../../project/folders/projectFolders.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";

/** Gives a new clip the media of another one; both share the bytes. Tells its path. */
export async function copyClipMedia(
	projectFolder: string,
	item: TimelineItem,
	newId: string,
): Promise<string> {
	const from = clipVersionFolder(
		item.clipId,
		item.activeVersion,
		projectFolder,
	);
	const to = clipVersionFolder(newId, 0, projectFolder);
	const picture = item.isImage ? item.imageSourcePath : undefined;
	const path = picture
		? `${to}image${extensionOf(picture)}`
		: clipVideoPath(newId, 0, projectFolder);
	const video = clipVideoPath(item.clipId, item.activeVersion, projectFolder);
	const plain = listLocalFiles(plainFolderIn(from));
	// At once: each of them waits for its turn anyway.
	await Promise.all([
		copyMedia(picture ?? video, path),
		copyIfThere(infoJsonPathIn(from), infoJsonPathIn(to)),
		copyIfThere(stylePathIn(from), stylePathIn(to)),
		...plain.map((path) => copyLocalFile(path, to + path.slice(from.length))),
	]);
	return path;
}

/** How a clip version is drawn, where it is (see `plainMedia.ts`). */
export const stylePathIn = (versionFolder: string): string =>
	`${versionFolder}style.json`;

/** What it was drawn from. */
export const plainFolderIn = (versionFolder: string): string =>
	`${versionFolder}plain/`;

/** Copies a photo, or a film with what keeps it steady. */
export async function copyMedia(from: string, to: string): Promise<void> {
	await Promise.all([copyLocalFile(from, to), copySteadying(from, to)]);
}

/** Gives a clip version all files of another one; both share the bytes. */
export async function copyVersion(from: string, to: string): Promise<void> {
	for (const path of listLocalFiles(from))
		await copyLocalFile(path, to + path.slice(from.length));
}

/**
 * Lets a clip's video stand as steadily as another one, of which it may hold a part only,
 * unless it does so in its own way.
 */
export async function copySteadying(
	from: string,
	to: string,
	part?: FilmPart,
): Promise<void> {
	if (localFileExists(steadyingPathOf(to))) return;
	const steadying = part && (await loadSteadying(from));
	if (steadying)
		await writeLocalFile(
			steadyingPathOf(to),
			JSON.stringify(steadyingWithin(steadying, part)),
		);
	else await copyIfThere(steadyingPathOf(from), steadyingPathOf(to));
}

function steadyingWithin(
	{ times, moves, ...steadying }: Steadying,
	[fromSec, toSec]: FilmPart,
): Steadying {
	const isSeen = (_: unknown, at: number) =>
		(times[at + 1] ?? toSec) > fromSec && (times[at] as number) < toSec;
	return {
		...steadying,
		times: times.filter(isSeen).map((time) => Math.max(0, time - fromSec)),
		moves: moves.filter(isSeen),
	};
}

async function copyIfThere(from: string, to: string): Promise<void> {
	if (localFileExists(from)) await copyLocalFile(from, to);
}

/** Makes a new clip; its files go again when that fails. */
export async function withNewClipFolder<T>(
	projectFolder: string,
	clipId: string,
	make: () => Promise<T>,
): Promise<T> {
	try {
		return await make();
	} catch (error) {
		await deleteLocalFolder(clipFolderOf(clipId, projectFolder));
		throw error;
	}
}
