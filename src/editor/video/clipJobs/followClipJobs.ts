import { takeResults } from "../../../jobs/openProjects.ts";
import { changeJob, storedJobs } from "../../../jobs/storedJobs.ts";
import type { EditorSession } from "../session/editorSession.ts";
import { Pieces } from "./pieces.ts";
import { type ClipJob, placeClipResult } from "./placeClipResult.ts";

/**
 * Lets an open film take what the server makes of its clips, and remembers what is cut off
 * them until then. Returns what ends that.
 */
export function followClipJobs(session: EditorSession): () => void {
	const { projectFolder } = session;
	const pieces = new Map<string, Pieces>();
	const follow = () => {
		for (const { jobId, owner } of storedJobs.value)
			if (owner?.kind === "clip" && owner.projectFolder === projectFolder)
				if (!pieces.has(jobId))
					pieces.set(jobId, new Pieces(session, owner.clipIds));
	};
	const notePieces = () => {
		for (const { jobId, owner } of storedJobs.value) {
			const clipIds = pieces.get(jobId)?.ids;
			if (owner?.kind !== "clip" || !clipIds) continue;
			if (clipIds.length > owner.clipIds.length)
				void changeJob(jobId, (job) => ({
					...job,
					owner: { ...owner, clipIds },
				}));
		}
	};
	follow();
	const stops = [
		storedJobs.listen(follow),
		session.project.listen(notePieces),
		takeResults(projectFolder, (job) =>
			placeClipResult(session, job as ClipJob),
		),
	];
	return () => {
		for (const stop of stops) stop();
	};
}
