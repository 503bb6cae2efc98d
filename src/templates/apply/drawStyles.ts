import { restyleClip } from "../../editor/video/clipJobs/byPhone/restyleClip.ts";
import { notePendingJob } from "../../editor/video/clipJobs/pendingJobs.ts";
import { handleProcessUiError } from "../../ui/process/processUi.ts";
import { aiPlacesOf, toBeDrawn } from "./aiPlaces.ts";
import { logTemplateFailure } from "./applyRecord.ts";
import type { TemplateApply } from "./templateApply.ts";

/**
 * Begins to draw what was put into places in the style that the template's author had chosen
 * there, once. From then on it is the project's work: whoever opens that again goes on with it.
 */
export async function drawStyles(apply: TemplateApply): Promise<void> {
	const { session, record, template } = apply;
	for (const { slotClipId, prompt, style } of await aiPlacesOf(template)) {
		if (session.closed.aborted) return;
		const clip = apply.clipOf(slotClipId);
		const isDue = record.value.aiJobs[slotClipId] === toBeDrawn;
		if (!style || !clip || !isDue) continue;
		const drawing = {
			clipIds: [clip.clipId],
			again: { style: { path: style, prompt } },
		};
		await notePendingJob(session.projectFolder, {
			...drawing,
			tool: "aiEditCommon",
		});
		await apply.noteAiJob(slotClipId, "");
		if (!session.closed.aborted)
			restyleClip(session, drawing).catch((error) => {
				logTemplateFailure("style");
				return handleProcessUiError(error);
			});
	}
}
