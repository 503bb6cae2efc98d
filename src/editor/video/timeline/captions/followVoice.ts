import { breakWords } from "../../../../../engine/render/text/breakWords.ts";
import type { ProjectState } from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type OverlayCaptionCue,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { sameMomentOn } from "../sameMoment.ts";
import { splitCue } from "./editCues.ts";

export const areCaptions = ({ captionCues }: TimelineItem): boolean =>
	Boolean(captionCues?.length);

/** Times that differ by less are the same but for rounding. */
const rounding = 1e-6;
const isNear = (a: number, b: number) => Math.abs(a - b) < rounding;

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
	const begin = captions.startSec - captions.trimStartSec - clip.startSec;
	const timeOf = (offset: number) => sameMomentOn(clip, now, begin + offset);
	const nowBegin = timeOf(0);
	const offsetOf = (offset: number) => timeOf(offset) - nowBegin;
	const cues = captions.captionCues ?? [];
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
	const ends = cues.map(({ offsetEndSec }) => offsetEndSec);
	const to = isCut.end ? Math.max(shownTo, ...ends) : shownTo;
	const inside = (sec: number) => Math.min(Math.max(sec, 0), now.durationSec);
	const [start, end] = [inside(timeOf(from)), inside(timeOf(to))];
	if (end - start < rounding) return undefined;
	return {
		...captions,
		startSec: now.startSec + start,
		durationSec: end - start,
		trimStartSec: Math.max(0, start - nowBegin),
		captionCues: isSame ? cues : cues.map((cue) => moved(cue, offsetOf)),
	};
}

function moved(
	cue: OverlayCaptionCue,
	to: (offset: number) => number,
): OverlayCaptionCue {
	return {
		...cue,
		offsetStartSec: to(cue.offsetStartSec),
		offsetEndSec: to(cue.offsetEndSec),
		wordTimes: cue.wordTimes?.map(to),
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
		const offset = cutSec - item.startSec + item.trimStartSec;
		const cues = cutCues(item.captionCues ?? [], offset);
		const isAfter = (cue: OverlayCaptionCue) =>
			cue.offsetStartSec > offset - rounding;
		const after = cues.filter(isAfter);
		const first = {
			...item,
			durationSec: cutSec - item.startSec,
			captionCues: cues.filter((cue) => !isAfter(cue)),
		};
		if (!after.length) return first;
		const clipId = `overlay_${nextOverlayId++}`;
		const second = {
			...item,
			clipId,
			startSec: cutSec,
			durationSec: itemEndSec(item) - cutSec,
			trimStartSec: 0,
			captionCues: after.map((cue, index) => ({
				...moved(cue, (sec) => sec - offset),
				overlayId: `${clipId}_${index + 1}`,
			})),
		};
		return first.captionCues.length ? [first, second] : second;
	});
	return { ...project, textClips, nextOverlayId };
}

/** A caption that is being said then ends with its last word before. */
function cutCues(
	cues: readonly OverlayCaptionCue[],
	offset: number,
): readonly OverlayCaptionCue[] {
	const cue = cues.find(
		({ offsetStartSec, offsetEndSec }) =>
			offsetStartSec < offset && offset < offsetEndSec,
	);
	const count = cue?.wordTimes?.filter((time) => time < offset).length ?? 0;
	if (!cue || !count) return cues;
	const before = breakWords(cue.text).slice(0, count).join("");
	return splitCue(cues, cue.overlayId, before.length);
}
