import {
	breakWords,
	joinWords,
} from "../../../../../engine/render/text/breakWords.ts";
import { captionSpan, saidAtSec } from "../../../../project/captions.ts";
import {
	type OverlayCaptionCue as Caption,
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { spreadWords } from "./heardCaptions.ts";

type Captions = readonly Caption[];

/**
 * The caption with other words. Those that stay keep the times at which they are said, the
 * others share the time between them.
 */
export function withWords(caption: Caption, text: string): Caption {
	if (!caption.wordTimes) return { ...caption, text };
	const [old, now] = [breakWords(caption.text), breakWords(text)].map((words) =>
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
	const timeOf = (word: number) =>
		caption.wordTimes?.[word] ?? caption.offsetEndSec;
	const fromSec = first ? timeOf(first) : caption.offsetStartSec;
	const changed = joinWords(now.slice(first, now.length - last));
	const wordTimes = [
		...caption.wordTimes.slice(0, first),
		...spreadWords(changed, fromSec, timeOf(old.length - last)),
		...caption.wordTimes.slice(old.length - last, old.length),
	];
	return { ...caption, text, wordTimes };
}

/**
 * Ends a caption before one of its letters: what follows becomes a caption of its own. Both are
 * seen, also where the clip ends before it is said.
 */
export function splitCaption(
	item: TimelineItem,
	overlayId: string,
	letter: number,
): TimelineItem {
	const captions = item.captionCues ?? [];
	const index = captions.findIndex((other) => other.overlayId === overlayId);
	const caption = captions[index];
	const before = caption?.text.slice(0, letter).trim();
	const after = caption?.text.slice(letter).trim();
	if (!caption || !before || !after) return item;
	const beginSec = saidAtSec(item, 0);
	const [seenFromSec, seenToSec] = captionSpan(item, caption) ?? [
		saidAtSec(item, caption.offsetStartSec),
		saidAtSec(item, caption.offsetEndSec),
	];
	const [fromSec, toSec] = [seenFromSec - beginSec, seenToSec - beginSec];
	const times = timesOf(caption);
	const count = breakWords(before).length;
	const saidSec = times[count] ?? toSec;
	const isBetweenWords = times.length === count + breakWords(after).length;
	const isSaid = isBetweenWords && fromSec < saidSec && saidSec < toSec;
	const share = before.length / (before.length + after.length);
	const cutSec = isSaid ? saidSec : fromSec + (toSec - fromSec) * share;
	const pieces = [
		{
			...caption,
			text: before,
			offsetEndSec: cutSec,
			wordTimes: isSaid
				? times.slice(0, count)
				: spreadWords(before, fromSec, cutSec),
		},
		{
			...caption,
			overlayId: newCaptionIds(item).next().value,
			text: after,
			offsetStartSec: cutSec,
			wordTimes: isSaid
				? times.slice(count)
				: spreadWords(after, cutSec, toSec),
		},
	];
	return { ...item, captionCues: captions.toSpliced(index, 1, ...pieces) };
}

const timesOf = ({ wordTimes, text, offsetStartSec, offsetEndSec }: Caption) =>
	wordTimes ?? spreadWords(text, offsetStartSec, offsetEndSec);

/** Puts a caption behind the one before it. */
export function joinCaption(
	item: TimelineItem,
	overlayId: string,
): TimelineItem {
	const captions = item.captionCues ?? [];
	const index = captions.findIndex((other) => other.overlayId === overlayId);
	const [before, caption] = [captions[index - 1], captions[index]];
	if (!before || !caption) return item;
	const joined = {
		...before,
		text: joinWords([before.text, caption.text].filter((text) => text.trim())),
		offsetEndSec: caption.offsetEndSec,
		wordTimes: [...timesOf(before), ...timesOf(caption)],
	};
	return { ...item, captionCues: captions.toSpliced(index - 1, 2, joined) };
}

/** The caption, said so much later. */
export const laterCaption = (caption: Caption, sec: number): Caption => ({
	...caption,
	offsetStartSec: caption.offsetStartSec + sec,
	offsetEndSec: caption.offsetEndSec + sec,
	wordTimes: caption.wordTimes?.map((time) => time + sec),
});

/** The item with other captions, long enough to show what is said between two times of the film. */
export function showing(
	item: TimelineItem,
	captions: Captions,
	[fromSec, toSec]: readonly [fromSec: number, toSec: number],
): TimelineItem {
	const startSec = Math.min(item.startSec, fromSec);
	const trimStartSec = startSec - saidAtSec(item, 0);
	return {
		...item,
		startSec,
		durationSec: Math.max(itemEndSec(item), toSec) - startSec,
		trimStartSec: Math.max(0, trimStartSec),
		captionCues:
			trimStartSec < 0
				? captions.map((caption) => laterCaption(caption, -trimStartSec))
				: captions,
	};
}

/** What others leave of a caption can still be read, and taken hold of. */
const shortestSec = 0.3;

/**
 * Lets a caption begin at another time, between its neighbours: those end earlier or begin
 * later where it comes over them.
 */
export function moveAmong(
	captions: Captions,
	overlayId: string,
	toSec: number,
): Captions {
	const index = captions.findIndex(
		(caption) => caption.overlayId === overlayId,
	);
	const [before, caption, after] = [
		captions[index - 1],
		captions[index],
		captions[index + 1],
	];
	if (!caption) return captions;
	const { offsetStartSec: from, offsetEndSec: to } = caption;
	const first = before ? before.offsetStartSec + shortestSec : -Infinity;
	const last = after ? after.offsetEndSec - shortestSec : Infinity;
	const bySec = Math.min(
		Math.max(toSec - from, Math.min(0, first - from)),
		Math.max(0, last - to),
	);
	return captions.map((other) => {
		if (other === caption) return laterCaption(caption, bySec);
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

/** The ids that captions get which are added to these, one after the other. */
export function* newCaptionIds({
	clipId,
	captionCues = [],
}: TimelineItem): Generator<string, never> {
	const known = new Set(captionCues.map(({ overlayId }) => overlayId));
	for (let number = captionCues.length + 1; ; number++) {
		const overlayId = `${clipId}_${number}`;
		if (!known.has(overlayId)) yield overlayId;
	}
}
