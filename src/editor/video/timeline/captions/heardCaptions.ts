import {
	breakWords,
	joinWords,
} from "../../../../../engine/render/text/breakWords.ts";
import {
	asMap,
	eachReadable,
	optional,
	type StoredMap,
} from "../../../../project/storedFields.ts";

/** What stands under the film at once, in seconds of the sound that it was heard in. */
export interface HeardCaption {
	startSec: number;
	endSec: number;
	text: string;
	/** When each of its words is said. */
	wordTimes: readonly number[];
}

interface Segment {
	startMs: number;
	endMs: number;
	text: string;
	cueId: number;
}

/** The lines of a subtitle file, in the order in which they are said. */
export function heardCaptionsIn(json: string): HeardCaption[] {
	const file: unknown = JSON.parse(json);
	const isMap = typeof file === "object" && file && !Array.isArray(file);
	const stored = (isMap && optional(asMap(file), "segments", "list")) || [];
	const segments = eachReadable(stored, segmentOf).sort(byStart);
	if (stored.length && !segments.length)
		throw new TypeError("None of what was said can be read");
	const ids = [...new Set(segments.map(({ cueId }) => cueId))];
	return ids
		.map((id) => segments.filter(({ cueId }) => cueId === id))
		.map(lineOf)
		.sort((a, b) => a.startSec - b.startSec);
}

const byStart = (a: Segment, b: Segment) => a.startMs - b.startMs;

const segmentOf = (map: StoredMap): Segment => ({
	startMs: optional(map, "startMs", "integer") ?? 0,
	endMs: optional(map, "endMs", "integer") ?? 0,
	text: optional(map, "text", "text") ?? "",
	cueId: optional(map, "cueId", "integer") ?? 0,
});

function lineOf(segments: readonly Segment[]): HeardCaption {
	const [first, last] = [segments[0], segments.at(-1)] as [Segment, Segment];
	return {
		startSec: first.startMs / 1000,
		endSec: last.endMs / 1000,
		text: joinWords(segments.map(({ text }) => text)),
		wordTimes: segments.flatMap(({ text, startMs, endMs }) =>
			spreadWords(text, startMs / 1000, endMs / 1000),
		),
	};
}

/** When the words of a text begin that is said between two times: longer ones take longer. */
export function spreadWords(
	text: string,
	startSec: number,
	endSec: number,
): number[] {
	const words = breakWords(text);
	const letters = words.join("").length;
	let before = 0;
	return words.map((word) => {
		const time = startSec + ((endSec - startSec) * before) / letters;
		before += word.length;
		return time;
	});
}
