import { restyleClip } from "../../editor/video/clipJobs/restyleClip.ts";
import { aiPlacesOf, toBeDrawn } from "./aiPlaces.ts";
import type { TemplateApply } from "./templateApply.ts";

/** Draws what was put into a place in the style that the template's author had chosen there, once. */
export async function drawStyles(apply: TemplateApply): Promise<void> {
	for (const { slotClipId, prompt, style } of await aiPlacesOf(
		apply.template,
	)) {
		const clip = apply.clipOf(slotClipId);
		const isDue = apply.record.value.aiJobs[slotClipId] === toBeDrawn;
		if (!style || !clip || !isDue) continue;
		await apply.noteAiJob(slotClipId, "");
		const again = { style: { path: style, prompt } };
		await restyleClip(apply.session, { clipIds: [clip.clipId], again });
	}
}
