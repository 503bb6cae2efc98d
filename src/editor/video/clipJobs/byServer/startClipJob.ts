import {
	type JobFile,
	type JobOptions,
	type JobRoute,
	jobKindOf,
} from "../../../../../protocol/jobs.ts";
import { type JobSource, startJob } from "../../../../jobs/startJob.ts";
import type { Feature } from "../../../../project/feature.ts";
import { findItem } from "../../../../project/projectDocument.ts";
import type { Range } from "../../../../ui/components/RangeSlider.tsx";
import type { EditorSession } from "../../session/editorSession.ts";
import { ItemFiles } from "../../sync/itemFiles.ts";
import { mustBeIdle } from "../mustBeIdle.ts";
import { sentPart } from "./sentPart.ts";

interface ClipJobRequest<Route extends JobRoute> {
	/** The tool that asks for it. */
	feature: Feature;
	/** Its kind takes the clip as its only file. */
	route: Route;
	options: JobOptions<Route>;
	/** The selected one unless given. */
	clipId?: string;
	/** Only this part, in seconds from the clip's start as it plays. */
	range?: Range;
	seenPrice?: number;
}

/**
 * Has the server make another version of a clip, of which only what is seen is sent and paid.
 * The clip shows the result as soon as it is there, whatever is open by then. Gives the job's
 * id; nothing when the user does not want it.
 */
export async function startClipJob<Route extends JobRoute>(
	session: EditorSession,
	{
		feature,
		route,
		options,
		range,
		seenPrice,
		clipId: chosenId,
	}: ClipJobRequest<Route>,
): Promise<string | undefined> {
	const { projectFolder, selectedId } = session;
	const clipId = chosenId ?? selectedId.value ?? "";
	const clip = findItem(session.project.value, clipId)?.item;
	if (!clip) return undefined;
	await mustBeIdle(projectFolder, clipId);
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	const { seconds, ...sent } = sentPart(clip, route, range);
	const [file = ""] = Object.keys(jobKindOf(route).files);
	const job = await startJob({
		feature,
		route,
		files: { [file]: { path, ...sent } } as Record<JobFile<Route>, JobSource>,
		options,
		seconds,
		seenPrice,
		owner: { kind: "clip", projectFolder, clipIds: [clipId] },
	});
	return job?.jobId;
}
