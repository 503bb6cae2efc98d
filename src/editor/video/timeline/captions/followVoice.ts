/*
 * Keeps captions in step with the clip whose voice they show. When the clip changes, followVoice
 * turns cue offsets into moments of the old clip, asks sameMomentOn where these lie on the new
 * one, and derives the item's place and cue times from that. When the clip is cut, cutCaptions
 * first lets cutAtWord split the cue being said, then shares the cues out and counts the later
 * ones anew from the cut.
 */
import { breakWords } from "../../../../../engine/render/text/breakWords.ts";
import {
	areCaptions,
	captionSpan,
	saidAtSec,
} from "../../../../project/captions.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type OverlayCaptionCue,
	roundingSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { pictureSec } from "../times/clipDuration.ts";
import { sameMomentOn } from "../times/sameMoment.ts";
import { splitCaption } from "./editCaptions.ts";

const isNear = (a: number, b: number) => Math.abs(a - b) < roundingSec;

/**
 * Captions as they stand once their clip has another place, length or speed: each word where
 * it is said. Nothing while none of what is said is left.
 */
export function followVoice(
	captions: TimelineItem,
	clip: TimelineItem,
	now: TimelineItem,
	/** Where they were cut off, if their last words are not seen. */
	roomEndSec = itemEndSec(clip),
): TimelineItem | undefined {
	const begin = saidAtSec(captions, 0) - clip.startSec;
	const timeOf = (offset: number) => sameMomentOn(clip, now, begin + offset);
	const nowBegin = timeOf(0);
	// Cue offsets count from offset 0 of the captions, not from the clip, so the new place of
	// offset 0 is taken off again.
	const offsetOf = (offset: number) => timeOf(offset) - nowBegin;
	const all = captions.captionCues ?? [];
	// One far offset serves as a probe of the speed: if 100 seconds still last 100, the cues need
	// no new times and the same array is kept.
	const isSame = isNear(offsetOf(100), 100);
	// What the clip's edges have cut off comes back with them.
	const isCut = {
		start: isNear(captions.startSec, clip.startSec),
		end: isNear(itemEndSec(captions), roomEndSec),
	};
	const from = isCut.start
		? Math.min(0, captions.trimStartSec)
		: captions.trimStartSec;
	const shownTo = captions.trimStartSec + captions.durationSec;
	const ends = all.map(({ offsetEndSec }) => offsetEndSec);
	const to = isCut.end ? Math.max(shownTo, ...ends) : shownTo;
	const inside = (sec: number) => Math.min(Math.max(sec, 0), now.durationSec);
	const [start, end] = [inside(timeOf(from)), inside(timeOf(to))];
	// Less than one picture is left inside the clip, so there is nothing to show; followOverlays
	// then drops the captions.
	if (end - start < pictureSec) return undefined;
	return {
		...captions,
		startSec: now.startSec + start,
		durationSec: end - start,
		trimStartSec: Math.max(0, start - nowBegin),
		captionCues: isSame ? all : all.map((caption) => moved(caption, offsetOf)),
	};
}

function moved(
	caption: OverlayCaptionCue,
	to: (offset: number) => number,
): OverlayCaptionCue {
	return {
		...caption,
		offsetStartSec: to(caption.offsetStartSec),
		offsetEndSec: to(caption.offsetEndSec),
		wordTimes: caption.wordTimes?.map(to),
	};
}

/** Cuts captions where the clip that speaks was cut, so that each piece keeps its own words. */
export function cutCaptions(
	project: ProjectState,
	cutSec: number,
	areMeant: (captions: TimelineItem) => boolean,
): ProjectState {
	let nextOverlayId = project.nextOverlayId;
	const textClips = project.textClips.flatMap((item) => {
		const isOver = item.startSec < cutSec && itemEndSec(item) > cutSec;
		if (!areCaptions(item) || !isOver || !areMeant(item)) return item;
		const captions = cutAtWord(item, cutSec).captionCues ?? [];
		// The tolerance puts a cue that begins at the cut, give or take rounding, into the second
		// piece.
		const isAfter = ({ offsetStartSec }: OverlayCaptionCue) =>
			saidAtSec(item, offsetStartSec) > cutSec - roundingSec;
		const isSeen = (caption: OverlayCaptionCue) =>
			captionSpan(item, caption) !== undefined;
		const [before, after] = [
			captions.filter((caption) => !isAfter(caption)),
			captions.filter(isAfter),
		];
		const first = { ...item, durationSec: cutSec - item.startSec };
		const isLong = ({ durationSec }: TimelineItem) => durationSec >= pictureSec;
		// With no visible cue after the cut, the first piece keeps the whole cue list of the item,
		// including what now lies beyond its end.
		if (!after.some(isSeen)) return isLong(first) ? first : [];
		const clipId = `overlay_${nextOverlayId++}`;
		// Taking this off makes the cut offset 0 of the second piece: if offset 0 was said at 3
		// and the cut is at 5, a cue at offset 3 moves to 1.
		const offset = cutSec - saidAtSec(item, 0);
		const second = {
			...item,
			clipId,
			startSec: cutSec,
			durationSec: itemEndSec(item) - cutSec,
			trimStartSec: 0,
			captionCues: after.map((caption, index) => ({
				...moved(caption, (sec) => sec - offset),
				overlayId: `${clipId}_${index + 1}`,
			})),
		};
		return [
			...(before.some(isSeen) ? [{ ...first, captionCues: before }] : []),
			second,
		].filter(isLong);
	});
	return { ...project, textClips, nextOverlayId };
}

/** A caption that is being said at a time ends with its last word before. */
function cutAtWord(item: TimelineItem, cutSec: number): TimelineItem {
	const caption = item.captionCues?.find((caption) => {
		// A cue that is not seen gets an empty span at the cut, which the strict comparison below
		// never accepts.
		const [fromSec, toSec] = captionSpan(item, caption) ?? [cutSec, cutSec];
		return fromSec < cutSec && cutSec < toSec;
	});
	const times = caption?.wordTimes?.map((time) => saidAtSec(item, time)) ?? [];
	const count = times.filter((sec) => sec < cutSec).length;
	const nextSec = times[count] ?? Infinity;
	// The cue stays whole if none of its words begins before the cut, or if its next word would
	// not be seen anyway.
	if (!caption || !count || nextSec >= itemEndSec(item)) return item;
	const before = breakWords(caption.text).slice(0, count).join("");
	return splitCaption(item, caption.overlayId, before.length);
}
