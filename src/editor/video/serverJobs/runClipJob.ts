import type { JobRoute } from "../../../../protocol/jobs.ts";
import {
	cancelServerJob,
	finishServerJob,
	startServerJob,
} from "../../../backend/jobs/serverJob.ts";
import { appStrings } from "../../../l10n/appStrings.ts";
import { openLocalFile } from "../../../platform/files/localFiles.ts";
import {
	clipVersionFolder,
	clipVideoPath,
} from "../../../project/clips/clipFiles.ts";
import {
	infoJsonPathIn,
	saveVideoInfo,
} from "../../../project/clips/videoInfo.ts";
import { changeItem, findItem } from "../../../project/projectDocument.ts";
import type { JobControl } from "../../jobs/editorJobs.ts";
import { measureVideo } from "../session/clipMedia.ts";
import type { EditorSession } from "../session/editorSession.ts";
import {
	type ClipJob,
	forgetClipJob,
	noteClipJob,
	pendingClipJobs,
} from "./clipJobs.ts";

/** The shares of the ring that an upload and the server's work fill. */
const uploadShare = 0.15;

const titles: Record<JobRoute, () => string> = {
	"/video/interpolate": () => appStrings.fps,
};

/**
 * Has the server make another version of a clip's video, which then takes its place as
 * one edit. A project that is closed meanwhile goes on with it when it opens again.
 */
export async function runClipJob(
	session: EditorSession,
	job: ClipJob,
): Promise<void> {
	const { projectFolder, jobs } = session;
	const { clipId, route } = job;
	const purpose = `${route} ${clipId}`;
	if (jobs.running.value.some((other) => other.purpose === purpose)) return;
	const version = session.takeVersion(clipId);
	const path = clipVideoPath(clipId, version, projectFolder);
	let { jobId } = job;

	async function work({ signal, onProgress }: JobControl): Promise<true> {
		await noteClipJob(projectFolder, job);
		if (!jobId) {
			const video = clipVideoPath(clipId, job.version, projectFolder);
			jobId = await startServerJob(
				route,
				await openLocalFile(video),
				signal,
				(share) => onProgress(share * uploadShare),
			);
			await noteClipJob(projectFolder, { ...job, jobId });
		}
		await finishServerJob(jobId, path, signal, (share) =>
			onProgress(uploadShare + share * (1 - uploadShare)),
		);
		return true;
	}

	try {
		const title = titles[route]();
		if (await jobs.run({ title, purpose, work }))
			await showVersion(session, job, version, path);
		else if (jobId && !session.closed.aborted) await cancelServerJob(jobId);
	} finally {
		if (!session.closed.aborted) await forgetClipJob(projectFolder, job);
	}
}

/** Takes up what was under way when the project was closed. */
export async function resumeClipJobs(session: EditorSession): Promise<void> {
	const pending = await pendingClipJobs(session.projectFolder);
	await Promise.all(pending.map((job) => runClipJob(session, job)));
}

async function showVersion(
	session: EditorSession,
	{ clipId, version: before }: ClipJob,
	version: number,
	path: string,
): Promise<void> {
	const info = await measureVideo(path, session.engine);
	const folder = clipVersionFolder(clipId, version, session.projectFolder);
	await saveVideoInfo(info, infoJsonPathIn(folder));
	const found = findItem(session.project.value, clipId);
	if (found?.item.activeVersion !== before) return;
	await session.edit(`new version ${clipId}`, (project) =>
		changeItem(project, clipId, (item) => ({
			...item,
			activeVersion: version,
			fps: info.fps,
			mediaOverlayPath: item.mediaOverlayPath && path,
		})),
	);
}
