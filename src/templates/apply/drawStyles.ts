import { restyleClip } from "../../editor/video/clipJobs/restyleClip.ts";
import { aiPlacesOf } from "./aiPlaces.ts";
import type { TemplateApply } from "./templateApply.ts";

/** Draws what was put into a place in the style that the template's author had chosen there, once. */
export async function drawStyles(apply: TemplateApply): Promise<void> {
	for (const { slotClipId, prompt, style } of await aiPlacesOf(
		apply.template,
	)) {
		const { slots, aiJobs } = apply.record.value;
		const slot = slots.find((slot) => slot.slotClipId === slotClipId);
		const clip = apply.clipOf(slotClipId);
		if (!style || !clip || !slot?.pickedAsset || slotClipId in aiJobs) continue;
		// No job of the server's.
		await apply.noteAiJob(slotClipId, "");
		const again = { style: { path: style, prompt } };
		await restyleClip(apply.session, { clipIds: [clip.clipId], again });
	}
}
