import type { Range } from "../../../../ui/components/RangeSlider.tsx";

/** A rest of a clip that is shorter than this goes along: a few pictures would be left as they were. */
export const shortestRestSec = 0.5;

/** A part of a clip, with what would be left beside it; it gets no longer than it may be. */
export function withShortRests(
	[from, to]: Range,
	durationSec: number,
	longestSec = Number.POSITIVE_INFINITY,
): Range {
	const start = from < shortestRestSec ? 0 : from;
	const end = durationSec - to < shortestRestSec ? durationSec : to;
	return [start, Math.min(end, start + longestSec)];
}
