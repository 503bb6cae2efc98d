import type { FramePlan } from "../framePlan.ts";

/** By then the words of every text have arrived. */
const arrivedSec = 2;

/**
 * Most texts begin with nothing to be seen. A film that stands still at the first moment of
 * one shows its words all the same, or whoever has just written them would miss them.
 */
export function withFirstWords(plan: FramePlan): FramePlan {
	const overlays = plan.overlays.map((overlay) => {
		const { content } = overlay;
		if (content.kind !== "text" || content.timeSec >= 0.02) return overlay;
		const lastSaid = content.text.wordTimes?.at(-1) ?? 0;
		const timeSec = lastSaid + arrivedSec;
		return { ...overlay, content: { ...content, timeSec } };
	});
	return { ...plan, overlays };
}
