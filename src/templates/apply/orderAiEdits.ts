import { startClipJob } from "../../editor/video/clipJobs/startClipJob.ts";
import { whoDoes } from "../../jobs/whoDoes.ts";
import type { TemplateApply } from "./templateApply.ts";

const route = "/video/edit";
/** Models film no more at once. */
const longestSec = 8;

/**
 * Has those places filmed anew that the template's author had filmed anew, each once, where
 * somebody can. The user's own clips play until then, and stay where nothing comes.
 */
export async function orderAiEdits(apply: TemplateApply): Promise<void> {
	if (!whoDoes(route)) return;
	for (const { slotClipId, isAiEdit, pickedAsset } of apply.record.value
		.slots) {
		const clip = apply.clipOf(slotClipId);
		const prompt = clip?.lastAiEditPrompt;
		const isOrdered = slotClipId in apply.record.value.aiJobs;
		if (!isAiEdit || !prompt || isOrdered || pickedAsset?.type !== "video")
			continue;
		if (clip.durationSec > longestSec) continue;
		const jobId = await startClipJob(apply.session, {
			feature: "aiVideoEdit",
			route,
			options: { prompt },
			clipId: clip.clipId,
		});
		// Whoever did not want to pay for it is not asked again.
		await apply.noteAiJob(slotClipId, jobId ?? "");
	}
}
