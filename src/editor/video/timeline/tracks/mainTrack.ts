import type { Tracks } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";

type Clips = readonly TimelineItem[];

/**
 * Lays the main track out: each clip starts exactly where the one before ends, or
 * earlier by its transition. A transition is never longer than what both clips have
 * left for it, so that no more than two clips ever play at once.
 */
export function relayoutVideoTrack(clips: Clips): Clips {
	let startSec = 0;
	let usedByTransition = 0;
	const laidOut = clips.map((clip, index) => {
		const placed = clip.startSec === startSec ? clip : { ...clip, startSec };
		const free = clip.durationSec - usedByTransition;
		const next = clips[index + 1]?.durationSec ?? 0;
		const wanted = clip.transition?.durationSec ?? 0;
		usedByTransition = Math.max(0, Math.min(wanted, free, next));
		startSec = startSec + clip.durationSec - usedByTransition;
		return placed;
	});
	return laidOut.every((clip, at) => clip === clips[at]) ? clips : laidOut;
}

/** The project with other clips on its main track, laid out. */
export function withMainTrack<T extends Tracks>(tracks: T, clips: Clips): T {
	return { ...tracks, videoClips: relayoutVideoTrack(clips) };
}

export function mainTrackEnd({
	videoClips,
}: Pick<Tracks, "videoClips">): number {
	const last = videoClips.at(-1);
	return last ? itemEndSec(last) : 0;
}

/** So close to a cut, a playhead means the clip after it. */
const sameAsCutSec = 0.001;

/** So much before its end an item is still the one in sight, and shows its last picture. */
export const lastMomentSec = 2 * sameAsCutSec;

/** The clip at a time; at a cut the one after it, past the end the last. */
export function videoClipAtTime(
	clips: Clips,
	timeSec: number,
): TimelineItem | undefined {
	const index = clips.findIndex(
		(clip) => clip.startSec <= timeSec && timeSec < itemEndSec(clip),
	);
	const next = clips[index + 1];
	if (index >= 0)
		return next && Math.abs(next.startSec - timeSec) < sameAsCutSec
			? next
			: clips[index];
	const last = clips.at(-1);
	return last && timeSec >= itemEndSec(last) ? last : undefined;
}
