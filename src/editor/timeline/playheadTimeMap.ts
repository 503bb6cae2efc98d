import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";

/** Seconds that the main track has played at a time of the project. */
export function timelineElapsedAt(
	clips: readonly TimelineItem[],
	timeSec: number,
): number {
	let played = 0;
	for (const [index, clip] of clips.entries()) {
		if (timeSec < clip.startSec) return played;
		if (timeSec <= itemEndSec(clip)) return played + timeSec - clip.startSec;
		const next = clips[index + 1];
		played += next ? next.startSec - clip.startSec : clip.durationSec;
	}
	const last = clips.at(-1);
	return last ? played + timeSec - itemEndSec(last) : 0;
}

/** The same as a fraction of the main track; none where no clip plays. */
export function timelineProgressAt(
	clips: readonly TimelineItem[],
	timeSec: number,
): number | undefined {
	const [first, last] = [clips[0], clips.at(-1)];
	const isPlaying = clips.some(
		(clip) => clip.startSec <= timeSec && timeSec < itemEndSec(clip),
	);
	if (!first || !last || !isPlaying) return undefined;
	const span = itemEndSec(last) - first.startSec;
	return span > 0 ? timelineElapsedAt(clips, timeSec) / span : 0;
}
