import type { OverlayCaptionCue, TimelineItem } from "./timelineItem.ts";

/** Whether an item holds what is said in a film, caption by caption. */
export function areCaptions<Item extends Pick<TimelineItem, "captionCues">>(
	item: Item,
): item is Item & { captionCues: readonly OverlayCaptionCue[] } {
	return Boolean(item.captionCues?.length);
}

type Captions = Pick<TimelineItem, "startSec" | "durationSec" | "trimStartSec">;

/** When in the film something is said that stands in captions with an offset. */
export function saidAtSec(
	{ startSec, trimStartSec }: Captions,
	offsetSec: number,
): number {
	return startSec - trimStartSec + offsetSec;
}

/** From when to when in the film a caption is seen; never where its item was cut off before. */
export function captionSpan(
	captions: Captions,
	{ offsetStartSec, offsetEndSec }: OverlayCaptionCue,
): [fromSec: number, toSec: number] | undefined {
	const { startSec, durationSec } = captions;
	const fromSec = Math.max(startSec, saidAtSec(captions, offsetStartSec));
	const toSec = Math.min(
		startSec + durationSec,
		saidAtSec(captions, offsetEndSec),
	);
	return fromSec < toSec ? [fromSec, toSec] : undefined;
}
