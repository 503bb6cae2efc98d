import { areCaptions } from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { captionsInTurn, captionsRoom } from "../captions/captionsInTurn.ts";
import { followVoice } from "../captions/followVoice.ts";
import { overlayHeardIn } from "../captions/overlayVoice.ts";
import { speakerOf } from "../captions/speakerOf.ts";
import { remapKeyframes } from "../keyframes/keyframes.ts";
import { pictureSec, setClipDuration } from "../times/clipDuration.ts";
import { sameMomentOn } from "../times/sameMoment.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import { followFilmEnd } from "./filmEnd.ts";

/** Sounds and overlays keep their place; these tracks lie on the clips under them. */
const linkedTracks = ["textClips", "filterClips", "effectClips"] as const;

type Side = "start" | "end";
type Clips = readonly TimelineItem[];

/**
 * Lets the other tracks follow a change of the main track, from the state before it. In
 * link mode every text, filter and effect stays on the content that it was placed on.
 */
export function followMainTrack(
	before: ProjectState,
	after: ProjectState,
	changedClipId: string,
): ProjectState {
	const now = new Map(after.videoClips.map((clip) => [clip.clipId, clip]));
	const followClip = (item: TimelineItem) => {
		if (overlayHeardIn(item, before)) return item;
		const clip = speakerOf(item, before);
		const nowClip = clip && now.get(clip.clipId);
		if (!clip) return item;
		const [, toSec] = captionsRoom(item, before);
		return nowClip && followVoice(item, clip, nowClip, toSec);
	};
	const change: MainTrackChange = {
		clips: before.videoClips,
		now: (clip) => now.get(clip.clipId),
		changedClipId,
	};
	const follow = now.has(changedClipId) ? followTrim : followRemoval;
	const followed = { ...after };
	for (const track of linkedTracks) {
		// Without their voice, captions make no sense.
		if (!after.linkMode && !before[track].some(areCaptions)) continue;
		const items = before[track].flatMap((item) => {
			if (areCaptions(item)) return followClip(item) ?? [];
			return after.linkMode ? (follow(item, change) ?? []) : item;
		});
		const inTurn = captionsInTurn(items, before);
		followed[track] = withoutOverlaps(before[track], inTurn);
	}
	return followFilmEnd(before, followed);
}

function clipAt(clips: Clips, timeSec: number, side: Side) {
	return clips.find((clip) =>
		side === "start"
			? clip.startSec <= timeSec && timeSec < itemEndSec(clip)
			: clip.startSec < timeSec && timeSec <= itemEndSec(clip),
	);
}

/** The main track as it was, and what each of its clips is now; none if removed. */
interface MainTrackChange {
	clips: Clips;
	now(clip: TimelineItem): TimelineItem | undefined;
	changedClipId: string;
}

/** The item with another span, its keyframes moved by `map` of their project time. */
function moved(
	item: TimelineItem,
	startSec: number,
	endSec: number,
	map: (timeSec: number) => number | undefined,
): TimelineItem {
	const isSame = startSec === item.startSec && endSec === itemEndSec(item);
	if (isSame || startSec >= endSec) return item;
	const same = (now: number, old: number) =>
		Math.abs(now - old) < roundingSec ? old : now;
	const durationSec = same(endSec - startSec, item.durationSec);
	const placed = { ...setClipDuration(item, durationSec), startSec };
	return remapKeyframes(placed, (time) => {
		const to = map(item.startSec + time);
		return to === undefined ? undefined : same(to - startSec, time);
	});
}

/** An item that began on the removed clip goes with it; the others move with theirs. */
function followRemoval(
	item: TimelineItem,
	{ clips, now, changedClipId }: MainTrackChange,
): TimelineItem | undefined {
	const map = (timeSec: number, side: Side) => {
		const clip = clipAt(clips, timeSec, side);
		const moved = clip && now(clip);
		return moved ? timeSec + moved.startSec - clip.startSec : timeSec;
	};
	const removed = clips.filter(({ clipId }) => clipId === changedClipId);
	const isOnRemoved = (timeSec: number) =>
		clipAt(removed, timeSec, "start") !== undefined;
	if (isOnRemoved(item.startSec)) return undefined;
	return moved(
		item,
		map(item.startSec, "start"),
		map(itemEndSec(item), "end"),
		(timeSec) => (isOnRemoved(timeSec) ? undefined : map(timeSec, "start")),
	);
}

/**
 * Times on the trimmed clip stay on their source moment, others move with their clip. An item
 * whose pictures were all trimmed away goes with them, as it would with the whole clip.
 */
function followTrim(
	item: TimelineItem,
	{ clips, now, changedClipId }: MainTrackChange,
): TimelineItem | undefined {
	const anchor = clipAt(clips, item.startSec, "start");
	const map = (timeSec: number, side: Side) => {
		const clip = clipAt(clips, timeSec, side);
		const after = clip && now(clip);
		if (!after) return { timeSec, isGone: false };
		const shifted = timeSec + after.startSec - clip.startSec;
		if (clip.clipId !== changedClipId || anchor !== clip)
			return { timeSec: shifted, isGone: false };
		const onClip = sameMomentOn(clip, after, timeSec - clip.startSec);
		const inside = Math.min(Math.max(onClip, 0), after.durationSec);
		return {
			timeSec: after.startSec + inside,
			isGone: Math.abs(inside - onClip) > roundingSec,
		};
	};
	const [start, end] = [
		map(item.startSec, "start").timeSec,
		map(itemEndSec(item), "end").timeSec,
	];
	if (anchor?.clipId === changedClipId && end - start < pictureSec)
		return undefined;
	return moved(item, start, end, (timeSec) => {
		const to = map(timeSec, "start");
		return to.isGone ? undefined : to.timeSec;
	});
}
