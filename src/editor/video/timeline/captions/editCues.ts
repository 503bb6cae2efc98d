import {
	breakWords,
	joinWords,
} from "../../../../../engine/render/text/breakWords.ts";
import type { OverlayCaptionCue } from "../../../../project/timelineItem.ts";
import { spreadWords } from "./captionLines.ts";

type Cue = OverlayCaptionCue;
type Cues = readonly Cue[];

/**
 * The caption with other words. Those that stay keep the times at which they are said, the
 * others share the time between them.
 */
export function withWords(cue: Cue, text: string): Cue {
	if (!cue.wordTimes) return { ...cue, text };
	const [old, now] = [breakWords(cue.text), breakWords(text)].map((words) =>
		words.map((word) => word.trim()),
	) as [string[], string[]];
	const most = Math.min(old.length, now.length);
	let first = 0;
	while (first < most && old[first] === now[first]) first++;
	let last = 0;
	while (last < most - first && old.at(-1 - last) === now.at(-1 - last)) last++;
	// Nobody has left time for one word more: it gets its share of a neighbour's.
	const isMore = first + last === old.length && now.length > old.length;
	if (isMore && first) first--;
	else if (isMore && last) last--;
	const timeOf = (word: number) => cue.wordTimes?.[word] ?? cue.offsetEndSec;
	const fromSec = first ? timeOf(first) : cue.offsetStartSec;
	const changed = joinWords(now.slice(first, now.length - last));
	const wordTimes = [
		...cue.wordTimes.slice(0, first),
		...spreadWords(changed, fromSec, timeOf(old.length - last)),
		...cue.wordTimes.slice(old.length - last, old.length),
	];
	return { ...cue, text, wordTimes };
}

/** Ends a caption before one of its letters: what follows becomes a caption of its own. */
export function splitCue(cues: Cues, overlayId: string, letter: number): Cues {
	const index = cues.findIndex((cue) => cue.overlayId === overlayId);
	const cue = cues[index];
	const before = cue?.text.slice(0, letter).trim();
	const after = cue?.text.slice(letter).trim();
	if (!cue || !before || !after) return cues;
	const count = breakWords(before).length;
	const times =
		cue.wordTimes ??
		spreadWords(cue.text, cue.offsetStartSec, cue.offsetEndSec);
	const cutSec = times[count] ?? cue.offsetEndSec;
	return cues.toSpliced(
		index,
		1,
		{
			...cue,
			text: before,
			offsetEndSec: cutSec,
			wordTimes: times.slice(0, count),
		},
		{
			...cue,
			overlayId: newId(cues, overlayId),
			text: after,
			offsetStartSec: cutSec,
			wordTimes: times.slice(count),
		},
	);
}

/** Puts a caption behind the one before it. */
export function joinCue(cues: Cues, overlayId: string): Cues {
	const index = cues.findIndex((cue) => cue.overlayId === overlayId);
	const [before, cue] = [cues[index - 1], cues[index]];
	if (!before || !cue) return cues;
	const timesOf = ({ wordTimes, text, offsetStartSec, offsetEndSec }: Cue) =>
		wordTimes ?? spreadWords(text, offsetStartSec, offsetEndSec);
	return cues.toSpliced(index - 1, 2, {
		...before,
		text: joinWords([before.text, cue.text].filter((text) => text.trim())),
		offsetEndSec: cue.offsetEndSec,
		wordTimes: [...timesOf(before), ...timesOf(cue)],
	});
}

/** The caption, said so much later. */
export const laterCue = (cue: Cue, sec: number): Cue => ({
	...cue,
	offsetStartSec: cue.offsetStartSec + sec,
	offsetEndSec: cue.offsetEndSec + sec,
	wordTimes: cue.wordTimes?.map((time) => time + sec),
});

/** What others leave of a caption can still be read, and taken hold of. */
const shortestSec = 0.3;

/**
 * Lets a caption begin at another time, between its neighbours: those end earlier or begin
 * later where it comes over them.
 */
export function moveCue(cues: Cues, overlayId: string, toSec: number): Cues {
	const index = cues.findIndex((cue) => cue.overlayId === overlayId);
	const [before, cue, after] = [cues[index - 1], cues[index], cues[index + 1]];
	if (!cue) return cues;
	const { offsetStartSec: from, offsetEndSec: to } = cue;
	const first = before ? before.offsetStartSec + shortestSec : -Infinity;
	const last = after ? after.offsetEndSec - shortestSec : Infinity;
	const bySec = Math.min(
		Math.max(toSec - from, Math.min(0, first - from)),
		Math.max(0, last - to),
	);
	return cues.map((other) => {
		if (other === cue) return laterCue(cue, bySec);
		if (other === before)
			return {
				...before,
				offsetEndSec: Math.min(before.offsetEndSec, from + bySec),
			};
		if (other === after)
			return {
				...after,
				offsetStartSec: Math.max(after.offsetStartSec, to + bySec),
			};
		return other;
	});
}

function newId(cues: Cues, overlayId: string): string {
	const known = new Set(cues.map((cue) => cue.overlayId));
	let number = cues.length + 1;
	const idOf = () => overlayId.replace(/(_\d+)(?:_\d+)?$/, `$1_${number}`);
	while (known.has(idOf())) number++;
	return idOf();
}
