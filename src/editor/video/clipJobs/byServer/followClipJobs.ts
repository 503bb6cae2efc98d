import type { JobOwner } from "../../../../jobs/appJob.ts";
import { takeResults } from "../../../../jobs/openProjects.ts";
import { changeJob, storedJobs } from "../../../../jobs/storedJobs.ts";
import { areCaptions } from "../../../../project/captions.ts";
import { faceBlurConfigOf } from "../../../../project/clips/faceBlurConfig.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { Pieces } from "../clipPieces.ts";
import { type CaptionsJob, speechOf } from "./placeCaptions.ts";
import { placeFilmResult } from "./placeFilmResult.ts";
import {
	isAroundClip,
	noteSurroundings,
	surroundClip,
} from "./surroundClip.ts";

/**
 * Lets an open film take what the server makes of its clips, and remembers what is cut off
 * them until then. Returns what ends that.
 */
export function followClipJobs(session: EditorSession): () => void {
	const { projectFolder } = session;
	const pieces = new Map<string, Pieces>();
	const follow = () => {
		for (const { jobId, owner } of storedJobs.value)
			if (
				owner &&
				"clipIds" in owner &&
				owner.projectFolder === projectFolder &&
				!pieces.has(jobId)
			)
				pieces.set(jobId, new Pieces(session, owner.clipIds));
	};
	const notePieces = () => {
		for (const job of storedJobs.value) {
			const { jobId, owner } = job;
			const known = pieces.get(jobId);
			if (!owner || !("clipIds" in owner) || !known) continue;
			const noted =
				owner.kind === "captions"
					? withSpeech(session, job as CaptionsJob, known)
					: { ...owner, clipIds: known.ids };
			if (sizeOf(noted) > sizeOf(owner))
				void changeJob(jobId, (job) => ({ ...job, owner: noted }));
		}
	};
	follow();
	const stops = [
		storedJobs.listen(follow),
		session.project.listen(notePieces),
		takeResults(projectFolder, async (job) => {
			if (isAroundClip(job)) {
				const noted = await noteSurroundings(session, job);
				surroundClip(session, noted).catch(handleProcessUiError);
				return undefined;
			}
			await whenFacesKnown(session, job.owner);
			const path = await placeFilmResult(session, job);
			if (job.owner?.kind === "captions" && path) showCaptions(session);
			// What the open film shows needs no word.
			return path && isShown(session, path) ? undefined : path;
		}),
	];
	return () => {
		for (const stop of stops) stop();
	};
}

/**
 * Somebody who is hidden may have been pointed at in a part of the film that the result doesn't
 * have: the faces of the old one tell who it is.
 */
async function whenFacesKnown(
	{ project, filmFaces }: EditorSession,
	owner: JobOwner | undefined,
): Promise<void> {
	if (owner?.kind !== "clip") return;
	const isHiding = owner.clipIds.some((id) =>
		faceBlurConfigOf(findItem(project.value, id)?.item),
	);
	// Who can't be found is looked for in the new film.
	if (isHiding) await filmFaces.whenKnown().catch(() => {});
}

type ClipOwner = Extract<JobOwner, { clipIds: unknown }>;

/** Nothing that was noted is ever taken back. */
const sizeOf = (owner: ClipOwner) =>
	owner.clipIds.length +
	("begins" in owner ? Object.keys(owner.begins ?? {}).length : 0);

/** The steps that tell what was made of a film may be forgotten before its captions come. */
function withSpeech(
	session: EditorSession,
	job: CaptionsJob,
	pieces: Pieces,
): ClipOwner {
	const { clipIds, begins } = speechOf(session, job).known;
	pieces.add(clipIds);
	return { ...job.owner, clipIds: pieces.ids, begins };
}

function isShown(session: EditorSession, path: string): boolean {
	const files = new ItemFiles(session.projectFolder);
	const { videoClips, videoOverlayClips } = session.project.value;
	return [...videoClips, ...videoOverlayClips].some(
		(item) => files.mediaPath(item) === files.localPath(path),
	);
}

/** Whoever has only waited for captions goes on with them: there may be words to correct. */
function showCaptions(session: EditorSession): void {
	const { toolbox, playback, project, selectedId, selectedItem } = session;
	const { videoClips, videoOverlayClips, textClips } = project.value;
	const isBusy =
		toolbox.open.value ||
		playback.isPlaying.value ||
		(selectedItem &&
			![...videoClips, ...videoOverlayClips].includes(selectedItem));
	const captions = textClips.findLast(areCaptions);
	if (isBusy || !captions || selectedId.value === captions.clipId) return;
	session.focusedGroup.value = "text";
	session.selectTimelineItem(captions.clipId);
}
