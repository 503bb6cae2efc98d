import { processPicked } from "../../editor/jobs/processPicked.tsx";
import { pickMedia } from "../../media/gallery/pickMedia.ts";
import { neverCovers, processUi } from "../../ui/process/processUi.ts";
import { orderAiEdits } from "./orderAiEdits.ts";
import type { TemplateApply } from "./templateApply.ts";

/** Lets the user choose something else for a place; call it straight from a tap. */
export async function pickForPlace(
	apply: TemplateApply,
	slotClipId: string,
): Promise<void> {
	const [picked] = await pickMedia();
	if (!picked) return;
	await processPicked(() => apply.fill(slotClipId, picked));
	await processUi(() => orderAiEdits(apply), { delay: neverCovers });
}
