import {
	playedSecondsOf,
	sourceOffsetAt,
} from "../../../engine/render/timeMap.ts";
import type { ProjectState } from "../../project/projectDocument.ts";
import { itemEndSec, type TimelineItem } from "../../project/timelineItem.ts";
import { setClipDuration } from "./clipDuration.ts";
import { remapKeyframes } from "./keyframes.ts";
import { compactOverlayLanes } from "./lanes.ts";
import { mainTrackEnd } from "./mainTrack.ts";

/** Sounds and overlays keep their place; these tracks lie on the clips under them. */
const linkedTracks = ["textClips", "filterClips", "effectClips"] as const;

type Side = "start" | "end";
type Clips = readonly TimelineItem[];

/**
 * Lets the other tracks follow a change of the main track, from the state before it. In
 * link mode every text, filter and effect stays on the content that it was placed on;
 * else filters and effects are cut where the video now ends.
 */
export function followMainTrack(
	before: ProjectState,
	after: ProjectState,
	changedClipId: string,
): ProjectState {
	if (!after.linkMode) return trimOverlaysToVideoEnd(after);
	const removed = before.videoClips.find(
		({ clipId }) =>
			clipId === changedClipId &&
			!after.videoClips.some((clip) => clip.clipId === clipId),
	);
	const follow = removed
		? (item: TimelineItem) => followRemoval(item, before, after, removed)
		: (item: TimelineItem) => followTrim(item, before, after, changedClipId);
	const followed = { ...after };
	for (const track of linkedTracks) {
		const items = before[track].flatMap((item) => follow(item) ?? []);
		followed[track] =
			items.length < before[track].length ? compactOverlayLanes(items) : items;
	}
	return followed;
}

function clipAt(clips: Clips, timeSec: number, side: Side) {
	return clips.find((clip) =>
		side === "start"
			? clip.startSec <= timeSec && timeSec < itemEndSec(clip)
			: clip.startSec < timeSec && timeSec <= itemEndSec(clip),
	);
}

const find = (clips: Clips, clipId: string | undefined) =>
	clips.find((clip) => clip.clipId === clipId);

/** The item with another span, its keyframes moved by `map` of their project time. */
function moved(
	item: TimelineItem,
	startSec: number,
	endSec: number,
	map: (timeSec: number) => number | undefined,
): TimelineItem {
	const isSame = startSec === item.startSec && endSec === itemEndSec(item);
	if (isSame || startSec >= endSec) return item;
	const placed = { ...setClipDuration(item, endSec - startSec), startSec };
	return remapKeyframes(placed, (time) => {
		const to = map(item.startSec + time);
		return to === undefined ? undefined : to - startSec;
	});
}

/** An item that began on the removed clip goes with it; the others move with theirs. */
function followRemoval(
	item: TimelineItem,
	before: ProjectState,
	after: ProjectState,
	removed: TimelineItem,
): TimelineItem | undefined {
	const map = (timeSec: number, side: Side) => {
		const clip = clipAt(before.videoClips, timeSec, side);
		const now = find(after.videoClips, clip?.clipId);
		return clip && now ? timeSec + now.startSec - clip.startSec : timeSec;
	};
	const isOnRemoved = (timeSec: number) =>
		clipAt([removed], timeSec, "start") !== undefined;
	if (isOnRemoved(item.startSec)) return undefined;
	return moved(
		item,
		map(item.startSec, "start"),
		map(itemEndSec(item), "end"),
		(timeSec) => (isOnRemoved(timeSec) ? undefined : map(timeSec, "start")),
	);
}

/** Times on the trimmed clip stay on their source moment, others move with their clip. */
function followTrim(
	item: TimelineItem,
	before: ProjectState,
	after: ProjectState,
	trimmedClipId: string,
): TimelineItem {
	const anchor = clipAt(before.videoClips, item.startSec, "start");
	const map = (timeSec: number, side: Side) => {
		const clip = clipAt(before.videoClips, timeSec, side);
		const now = find(after.videoClips, clip?.clipId);
		if (!clip || !now) return { timeSec, isGone: false };
		if (clip.clipId !== trimmedClipId || anchor !== clip)
			return { timeSec: timeSec + now.startSec - clip.startSec, isGone: false };
		const onClip = sameMomentOn(clip, now, timeSec - clip.startSec);
		const inside = Math.min(Math.max(onClip, 0), now.durationSec);
		return {
			timeSec: now.startSec + inside,
			isGone: Math.abs(inside - onClip) > 1e-6,
		};
	};
	const start = map(item.startSec, "start").timeSec;
	const followed = moved(
		item,
		start,
		map(itemEndSec(item), "end").timeSec,
		(timeSec) => {
			const to = map(timeSec, "start");
			return to.isGone ? undefined : to.timeSec;
		},
	);
	if (!followed.captionCues || !anchor || followed === item) return followed;
	const now = find(after.videoClips, anchor.clipId) ?? anchor;
	const wouldStart =
		now.startSec + sameMomentOn(anchor, now, item.startSec - anchor.startSec);
	const lostSec = Math.max(0, start - wouldStart);
	return { ...followed, trimStartSec: item.trimStartSec + lostSec };
}

/** Seconds into a clip's new form at which it shows what its old form showed. */
function sameMomentOn(
	clip: TimelineItem,
	now: TimelineItem,
	playedSec: number,
): number {
	const sourceSec =
		clip.contentOffsetSec +
		clip.trimStartSec +
		sourceOffsetAt(clip, playedSec) -
		(now.contentOffsetSec + now.trimStartSec);
	return playedSecondsOf(now, sourceSec);
}

/** Cuts filters and effects where the main track ends, and removes those past it. */
export function trimOverlaysToVideoEnd(project: ProjectState): ProjectState {
	if (!project.videoClips.length) return project;
	const end = mainTrackEnd(project);
	const trimmed = { ...project };
	for (const track of ["filterClips", "effectClips"] as const) {
		const items = project[track]
			.filter((item) => item.startSec < end)
			.map((item) =>
				itemEndSec(item) > end
					? setClipDuration(item, end - item.startSec)
					: item,
			);
		trimmed[track] =
			items.length < project[track].length ? compactOverlayLanes(items) : items;
	}
	return trimmed;
}
