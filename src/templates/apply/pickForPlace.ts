import { processPicked } from "../../editor/jobs/processPicked.tsx";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { aiPlacesOf, toBeDrawn } from "./aiPlaces.ts";
import { drawStyles } from "./drawStyles.ts";
import { orderAiEdit } from "./orderAiEdit.ts";
import type { TemplateApply } from "./templateApply.ts";

/** Lets the user choose something else for a place; call it straight from a tap. */
export async function pickForPlace(
	apply: TemplateApply,
	slotClipId: string,
): Promise<void> {
	const [picked] = await pickMedia();
	if (!picked) return;
	await processPicked(() => apply.fill(slotClipId, picked));
	await processUi(() => makeAnew(apply, slotClipId), { delay: neverCovers });
}

/** As the template's author had theirs made anew; what costs something is asked for first. */
async function makeAnew(
	apply: TemplateApply,
	slotClipId: string,
): Promise<void> {
	const places = await aiPlacesOf(apply.template);
	const place = places.find((place) => place.slotClipId === slotClipId);
	if (place?.style) {
		await apply.noteAiJob(slotClipId, toBeDrawn);
		return drawStyles(apply);
	}
	const clip = apply.clipOf(slotClipId);
	const { slots } = apply.record.value;
	const slot = slots.find((slot) => slot.slotClipId === slotClipId);
	if (!place || !clip || slot?.pickedAsset?.type !== "video") return;
	const { projectFolder } = apply.session;
	const job = await orderAiEdit(projectFolder, clip, place);
	if (job) await apply.noteAiJob(slotClipId, job);
}
