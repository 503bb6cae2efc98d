import type { AppJob, JobInput, JobOwner } from "../../../jobs/appJob.ts";
import {
	copyLocalFile,
	localContentOf,
} from "../../../platform/files/localFiles.ts";
import {
	clipVersionFolder,
	videoFileOf,
} from "../../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
} from "../../../project/clips/videoInfo.ts";
import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../project/timelineItem.ts";
import { copySteadying } from "../media/clipFolders.ts";
import { measureVideo } from "../media/clipMedia.ts";
import { ItemFiles } from "../sync/itemFiles.ts";
import {
	adoptVersion,
	type NewVersion,
} from "../timeline/edits/adoptVersion.ts";
import { showsPart } from "../timeline/filmPart.ts";
import type { FilmSteps } from "./filmSteps.ts";

/** Something that the server has made of a clip. */
export interface ClipJob extends AppJob {
	owner: Extract<JobOwner, { kind: "clip" }>;
	files: { video: JobInput };
}

/**
 * Shows what the server has made of a clip in its place, as one undo step, on every piece
 * that the clip was cut into since. One that was deleted comes back with it. Gives the path
 * of the new film; nothing when no step shows any more what was sent.
 */
export async function placeClipResult(
	film: FilmSteps,
	job: ClipJob,
): Promise<string | undefined> {
	const { snapshots, historyIndex } = film.steps;
	const files = new ItemFiles(film.projectFolder);
	const piecesWith = (step: ProjectState, path: string) =>
		job.owner.clipIds
			.flatMap((id) => findItem(step, id)?.item ?? [])
			.filter(
				(item) =>
					localContentOf(files.mediaPath(item)) === localContentOf(path),
			);
	// The app was closed before it could forget the job.
	const [placed] = snapshots.flatMap((step) =>
		piecesWith(step, job.outputPath),
	);
	if (placed) {
		await film.whenStored();
		return files.mediaPath(placed);
	}

	const { path: source, part } = job.files.video;
	const piecesOf = (step: ProjectState) =>
		piecesWith(step, source).filter((piece) => showsPart(piece, part));
	const before = snapshots.slice(0, historyIndex + 1);
	const hasIt = (step: ProjectState) => piecesOf(step).length > 0;
	const last = before.findLastIndex(hasIt);
	const index = last < 0 ? snapshots.findIndex(hasIt) : last;
	const step = snapshots[index];
	if (!step) return undefined;
	const versions: StoredVersion[] = [];
	for (const piece of piecesOf(step))
		versions.push(await storeVersion(film, job, piece, files.mediaPath(piece)));
	const [first] = versions;
	await film.insertStep(
		index,
		`process ${first?.clipId} v${first?.version}`,
		(project) => versions.reduce(adoptStored, project),
	);
	return first?.path;
}

interface StoredVersion extends NewVersion {
	/** The version that it was made of. */
	of: number;
}

/** Makes the result a version of one piece, whose film lies at `from`. */
async function storeVersion(
	film: FilmSteps,
	{ files, outputPath }: ClipJob,
	{ clipId, activeVersion: of }: TimelineItem,
	from: string,
): Promise<StoredVersion> {
	const version = film.takeVersion(clipId);
	const folder = clipVersionFolder(clipId, version, film.projectFolder);
	const path = videoFileOf(folder);
	const part = files.video.part;
	await copyLocalFile(outputPath, path);
	const info = await measureVideo(path, film.engine);
	await saveVideoInfo(info, infoJsonPathIn(folder));
	await copySteadying(from, path, part);
	return { clipId, version, of, path, info, part, keepsPictures: !part };
}

/** Later steps may show other media in the clip, or another part of its film. */
function adoptStored(
	project: ProjectState,
	version: StoredVersion,
): ProjectState {
	const item = findItem(project, version.clipId)?.item;
	return item?.activeVersion === version.of && showsPart(item, version.part)
		? adoptVersion(project, version)
		: project;
}
