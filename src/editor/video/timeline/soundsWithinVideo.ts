import type { Tracks } from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { setClipDuration } from "./clipDuration.ts";
import { shiftItemKeyframes } from "./keyframes/keyframes.ts";
import { compactOverlayLanes, firstFreeTrackRow } from "./lanes.ts";
import { mainTrackEnd, videoClipAtTime } from "./mainTrack.ts";
import { sameMomentOn } from "./sameMoment.ts";

/** What ends so little after the video ends with it. */
const sameEndSec = 0.05;
const shortestSec = 0.2;

/**
 * The sounds after a change of the main track. They keep their place, but what ended with the
 * video or before it does not outlast a shorter one: it is cut there. What would begin too
 * late for that stays with its clip, or goes with it.
 */
export function soundsWithinVideo(
	before: Tracks,
	after: Tracks,
): readonly TimelineItem[] {
	const { audioClips } = after;
	const end = mainTrackEnd(after);
	const latestEnd = mainTrackEnd(before) + sameEndSec;
	const outlasts = (sound: TimelineItem) =>
		itemEndSec(sound) > end && itemEndSec(sound) <= latestEnd;
	if (end >= mainTrackEnd(before) || !audioClips.some(outlasts))
		return audioClips;

	const endingInTime = (sound: TimelineItem) => {
		const durationSec = Math.min(sound.durationSec, end - sound.startSec);
		return shiftItemKeyframes(setClipDuration(sound, durationSec), 0);
	};
	const isLate = (sound: TimelineItem) =>
		outlasts(sound) && sound.startSec > end - shortestSec;
	const sounds = audioClips
		.filter((sound) => !isLate(sound))
		.map((sound) => (outlasts(sound) ? endingInTime(sound) : sound));
	for (const sound of audioClips.filter(isLate)) {
		const clip = videoClipAtTime(before.videoClips, sound.startSec);
		const now = after.videoClips.find(({ clipId }) => clipId === clip?.clipId);
		if (!clip || !now) continue;
		const onClip = sameMomentOn(clip, now, sound.startSec - clip.startSec);
		const withClip = now.startSec + onClip;
		const latest = end - Math.min(end, sound.durationSec);
		const isThere = withClip >= 0 && withClip <= end - shortestSec;
		const startSec = isThere ? withClip : latest;
		const moved = endingInTime({ ...sound, startSec });
		const movedEnd = itemEndSec(moved);
		const rowIndex = firstFreeTrackRow(sounds, startSec, movedEnd);
		sounds.push({ ...moved, rowIndex });
	}
	return compactOverlayLanes(sounds);
}
