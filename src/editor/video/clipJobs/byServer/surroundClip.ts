import { pictureFile } from "../../../../../engine/media/pictures/pictureFile.ts";
import { turnedBitmap } from "../../../../../engine/models/faces/turnedPictures.ts";
import { readUpright } from "../../../../../engine/photo/file/readPhoto.ts";
import {
	drawWithin,
	sizeWithin,
} from "../../../../../engine/versions/surroundings.ts";
import type { AppJob } from "../../../../jobs/appJob.ts";
import { noteEnd } from "../../../../jobs/jobEnds.ts";
import { savedResultPath } from "../../../../jobs/resultToolKind.ts";
import { appStrings } from "../../../../l10n/appStrings.ts";
import { startVersionMaker } from "../../../../native/versionMaker.ts";
import {
	copyLocalFile,
	deleteLocalFile,
	openLocalFile,
	writeLocalFile,
} from "../../../../platform/files/localFiles.ts";
import { loadSteadying } from "../../../../project/clips/steadyingFile.ts";
import { isPicture } from "../../../../project/timelineItem.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { makeVersion, type VersionMedia } from "../byPhone/makeVersion.ts";
import type { FilmSteps } from "../filmSteps.ts";
import { notePendingJob, type PendingJob } from "../pendingJobs.ts";
import type { ClipJob } from "./placeClipResult.ts";

/** As large as every phone can draw them. */
const photoPixels = 4096 ** 2;

export const isAroundClip = (job: AppJob): job is ClipJob =>
	job.owner?.kind === "clip" && job.owner.around !== undefined;

/**
 * Keeps what was painted around a clip with its project. The clip gets it beside the editing
 * (see `surroundClip`), at once or when the film is opened next.
 */
export async function noteSurroundings(
	{ projectFolder }: Pick<FilmSteps, "projectFolder">,
	{ jobId, outputPath, owner: { clipIds, around } }: ClipJob,
): Promise<PendingJob> {
	const path = `${projectFolder}around_${jobId}.png`;
	const { turns = 0 } = around ?? {};
	if (turns) {
		const painted = await createImageBitmap(await openLocalFile(outputPath));
		const lying = turnedBitmap(painted, 4 - turns);
		await writeLocalFile(path, await pictureFile(lying, "image/png"));
	} else await copyLocalFile(outputPath, path);
	const again = around && { around: { ...around, path } };
	const job: PendingJob = { clipIds, tool: "outPaint", again };
	await notePendingJob(projectFolder, job);
	return job;
}

/** Lets a clip play, or a photo lie, in the middle of what was painted around it. */
export async function surroundClip(
	session: EditorSession,
	{ clipIds, again }: Omit<PendingJob, "tool">,
): Promise<void> {
	const around = again?.around;
	if (!around) return;
	const { path, area, content } = around;
	const making = makeVersion(session, {
		clipIds,
		again,
		content,
		area,
		tool: "outPaint",
		title: appStrings.expand,
		isPart: true,
		make: async (media, { signal, onProgress }) => {
			const picture = await createImageBitmap(await openLocalFile(path));
			if (isPicture(media.item)) return surroundPhoto(media, { area, picture });
			const { from, to, part } = media;
			const steadying = await loadSteadying(from);
			const maker = startVersionMaker();
			const stop = () => maker.end();
			signal.addEventListener("abort", stop);
			try {
				const surroundings = { area, picture };
				await maker.calls.surround(
					from,
					to,
					surroundings,
					part,
					steadying,
					onProgress,
				);
			} finally {
				signal.removeEventListener("abort", stop);
				stop();
			}
		},
	});
	let isMade = false;
	try {
		isMade = await making;
	} finally {
		// A project that was closed meanwhile goes on with it when it opens again.
		if (!session.closed.aborted) {
			if (!isMade) await keepPainted(path);
			await deleteLocalFile(path);
		}
	}
}

/** What could not be put in place is paid all the same: it lies with what the user has saved. */
async function keepPainted(path: string): Promise<void> {
	const saved = savedResultPath("outPaint", path);
	await copyLocalFile(path, saved);
	const jobId = crypto.randomUUID();
	await noteEnd({ jobId, featureName: "outPaint", path: saved });
}

async function surroundPhoto(
	{ from, to }: VersionMedia,
	surroundings: Parameters<typeof drawWithin>[1],
): Promise<void> {
	const photo = await readUpright(await openLocalFile(from));
	const size = sizeWithin(photo, surroundings, photoPixels);
	const drawn = drawWithin(photo, surroundings, size);
	surroundings.picture.close();
	await writeLocalFile(to, await pictureFile(drawn, "image/png"));
}
