import type { TimelineItem } from "../../../../project/timelineItem.ts";

/** An item may come in, go out, and move in between. */
export const animationParts = ["start", "end", "combo"] as const;
export type AnimationPart = (typeof animationParts)[number];

/** From and to, in seconds from the item's start. */
export type AnimationSpan = readonly [fromSec: number, toSec: number];

const files = {
	start: "animationStartFilePath",
	end: "animationEndFilePath",
	combo: "animationComboFilePath",
} as const;

const shortestSec = 0.1;
export const shortestComboSec = 0.2;

export function animationFile(
	item: TimelineItem,
	part: AnimationPart,
): string | undefined {
	return item[files[part]];
}

/** Where a part plays; coming in and going out share the item between them. */
export function animationSpan(
	item: TimelineItem,
	part: AnimationPart,
): AnimationSpan {
	const { durationSec } = item;
	if (part === "start") return [0, item.animationStartDurationSec];
	if (part === "end")
		return [durationSec - item.animationEndDurationSec, durationSec];
	// It may lie beyond the item's ends, which can be drawn out again.
	const inside = (time: number) => Math.min(Math.max(time, 0), durationSec);
	return [
		inside(item.animationComboStartSec),
		inside(item.animationComboEndSec),
	];
}

/** Another animation keeps the time of the one before; a first one takes a usual time. */
export function setAnimation(
	item: TimelineItem,
	part: AnimationPart,
	filePath: string | undefined,
): TimelineItem {
	const changed = { ...item, [files[part]]: filePath };
	if (!filePath) return { ...changed, ...timesOf(item, part, [0, 0]) };
	const [from, to] = animationSpan(item, part);
	if (from < to) return changed;
	return { ...changed, ...timesOf(item, part, usualSpan(item, part)) };
}

export function setAnimationSpan(
	item: TimelineItem,
	part: AnimationPart,
	span: AnimationSpan,
): TimelineItem {
	return { ...item, ...timesOf(item, part, span) };
}

function usualSpan(
	{ durationSec }: TimelineItem,
	part: AnimationPart,
): AnimationSpan {
	if (part === "combo")
		return durationSec < 1.5
			? [durationSec / 4, (durationSec * 3) / 4]
			: [durationSec / 3, (durationSec * 2) / 3];
	const length = Math.min(1, durationSec / 2);
	return part === "start" ? [0, length] : [durationSec - length, durationSec];
}

/** The item's fields for a span; none for an empty one. */
function timesOf(
	item: TimelineItem,
	part: AnimationPart,
	[from, to]: AnimationSpan,
): Partial<TimelineItem> {
	const { durationSec } = item;
	const isOff = from >= to;
	if (part === "combo") {
		const start = Math.max(0, Math.min(from, durationSec - shortestComboSec));
		const end = Math.min(durationSec, Math.max(to, start + shortestComboSec));
		return {
			animationComboStartSec: isOff ? 0 : start,
			animationComboEndSec: isOff ? 0 : end,
		};
	}
	// Whichever is set pushes the other one back.
	const other =
		part === "start"
			? item.animationEndDurationSec
			: item.animationStartDurationSec;
	const longest = durationSec - Math.min(other, shortestSec);
	const length = isOff
		? 0
		: Math.min(longest, Math.max(shortestSec, to - from));
	const rest = Math.min(other, durationSec - length);
	return part === "start"
		? { animationStartDurationSec: length, animationEndDurationSec: rest }
		: { animationStartDurationSec: rest, animationEndDurationSec: length };
}
