import type {
	OverlayCaptionCue,
	TimelineItem,
} from "../../../../project/timelineItem.ts";

/** Where a caption lies on the block of all that its clip says. */
export function captionPlace(
	{ durationSec, trimStartSec }: TimelineItem,
	{ offsetStartSec, offsetEndSec }: OverlayCaptionCue,
): { left: string; width: string } {
	const percent = (sec: number) => `${(100 * sec) / durationSec}%`;
	return {
		left: percent(offsetStartSec - trimStartSec),
		width: percent(offsetEndSec - offsetStartSec),
	};
}
