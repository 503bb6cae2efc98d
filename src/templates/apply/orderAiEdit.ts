import { sentPart } from "../../editor/video/clipJobs/byServer/sentPart.ts";
import { ItemFiles } from "../../editor/video/sync/itemFiles.ts";
import { startJob } from "../../jobs/startJob.ts";
import type { TimelineItem } from "../../project/timelineItem.ts";
import { type AiPlace, aiRoute, isForModel } from "./aiPlaces.ts";
import { logTemplateFailure } from "./applyRecord.ts";

/**
 * Has a model film anew what was put into a place, as the template's author had theirs, where
 * somebody can. The user's own clip plays until then, and stays where nothing comes. Gives the
 * job; nothing when there is none.
 */
export async function orderAiEdit(
	projectFolder: string,
	clip: TimelineItem,
	place: AiPlace,
	seenPrice?: number,
): Promise<string | undefined> {
	if (!isForModel(place)) return undefined;
	const { prompt, seconds } = place;
	const path = new ItemFiles(projectFolder).mediaPath(clip);
	const { part, filmedSec } = sentPart(clip, aiRoute);
	const job = await startJob({
		feature: "aiVideoEdit",
		route: aiRoute,
		files: { video: { path, part, filmedSec } },
		options: { prompt },
		seconds,
		seenPrice,
		owner: { kind: "clip", projectFolder, clipIds: [clip.clipId] },
	}).catch((error) => {
		logTemplateFailure("order");
		throw error;
	});
	return job?.jobId;
}
