import {
	type ProjectState,
	type Tracks,
	trackNames,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { pictureSec, setClipDuration } from "../times/clipDuration.ts";
import { sourceLimitedEnd } from "../times/clipSpeed.ts";
import { sameMomentOn } from "../times/sameMoment.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import {
	mainTrackEnd,
	videoClipAtTime,
	withMainTrack,
} from "../tracks/mainTrack.ts";
import { atSameMoments } from "./fixedToMedia.ts";

/** What ends so little before or after the main track ends with it. */
const sameEndSec = 0.05;
const shortestSoundSec = 0.2;

type Items = readonly TimelineItem[];
type LyingTrack = Exclude<keyof Tracks, "videoClips">;

const lyingTracks = trackNames.filter(
	(track): track is LyingTrack => track !== "videoClips",
);

/**
 * What lies over and under the film after a change of its main track. Nothing that ended with
 * the pictures goes on after them, and what was there to their end is so again when there are
 * more. What somebody has laid beyond the end stays there.
 */
export function followFilmEnd(
	before: Tracks,
	after: ProjectState,
): ProjectState {
	const change = {
		before,
		after,
		wasSec: mainTrackEnd(before),
		endSec: mainTrackEnd(after),
	};
	if (!after.videoClips.length) return after;
	const followed = { ...after };
	for (const track of lyingTracks) {
		const items = after[track];
		const now =
			change.endSec > change.wasSec
				? items.map((item) => withLongerFilm(item, track, change))
				: withinFilm(items, track, change);
		const isSame =
			now.length === items.length && now.every((it, at) => it === items[at]);
		if (!isSame) followed[track] = withoutOverlaps(items, now);
	}
	return followed;
}

/** The project with more clips at the end of its main track. */
export function withMoreClips(
	project: ProjectState,
	clips: readonly TimelineItem[],
): ProjectState {
	const all = [...project.videoClips, ...clips];
	return followFilmEnd(project, withMainTrack(project, all));
}

interface EndChange {
	before: Tracks;
	after: Tracks;
	wasSec: number;
	endSec: number;
}

/** Music goes on with the film, as does whatever lay over all of its clips. */
function withLongerFilm(
	item: TimelineItem,
	track: LyingTrack,
	{ before, after, wasSec, endSec }: EndChange,
): TimelineItem {
	const old = before[track].find(({ clipId }) => clipId === item.clipId);
	const endedWithIt = old && Math.abs(itemEndSec(old) - wasSec) < sameEndSec;
	const wasOverAll =
		before.videoClips.length > 1 && old && old.startSec < sameEndSec;
	if (!endedWithIt || !(wasOverAll || track === "audioClips")) return item;
	const next = after[track]
		.filter(
			({ rowIndex, startSec }) =>
				rowIndex === item.rowIndex && startSec > item.startSec,
		)
		.map(({ startSec }) => startSec);
	const to = Math.min(endSec, sourceLimitedEnd(item), ...next);
	return to > itemEndSec(item)
		? setClipDuration(item, to - item.startSec)
		: item;
}

function withinFilm(
	items: Items,
	track: LyingTrack,
	{ before, after, wasSec, endSec }: EndChange,
): Items {
	// Nothing but pictures can be filtered.
	const isBound = track === "filterClips" || track === "effectClips";
	const old = new Map(before[track].map((item) => [item.clipId, item]));
	const wasLaidBeyond = (item: TimelineItem) =>
		itemEndSec(old.get(item.clipId) ?? item) > wasSec + sameEndSec;
	const outlasts = (item: TimelineItem) =>
		itemEndSec(item) > endSec && (isBound || !wasLaidBeyond(item));
	const endingInTime = (item: TimelineItem) => {
		const durationSec = Math.min(item.durationSec, endSec - item.startSec);
		return atSameMoments(item, setClipDuration(item, durationSec));
	};
	const shortestSec = track === "audioClips" ? shortestSoundSec : pictureSec;
	return items.flatMap((item) => {
		if (!outlasts(item)) return item;
		if (item.startSec <= endSec - shortestSec) return endingInTime(item);
		if (track !== "audioClips") return [];
		// What would begin too late stays with its clip, or goes with it.
		const clip = videoClipAtTime(before.videoClips, item.startSec);
		const now = after.videoClips.find(({ clipId }) => clipId === clip?.clipId);
		if (!clip || !now) return [];
		const onClip = sameMomentOn(clip, now, item.startSec - clip.startSec);
		const withClip = now.startSec + onClip;
		const isThere = withClip >= 0 && withClip <= endSec - shortestSec;
		const latest = endSec - Math.min(endSec, item.durationSec);
		return endingInTime({ ...item, startSec: isThere ? withClip : latest });
	});
}
