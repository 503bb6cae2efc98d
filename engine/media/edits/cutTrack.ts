import type { Edit, Track } from "./trackIndex.ts";

/** What is left of a track. */
export interface CutTrack {
	/** The numbers of its samples, in the order in which they are decoded … */
	samples: number[];
	/** … and when each one is shown. */
	times: number[];
	/** Parts of a second in which times are told. */
	scale: number;
	/** What is shown before this only helps to decode the rest. */
	begin: number;
	end: number;
}

/** Fine enough that a whole row of pictures passes unseen. */
const unseenScale = 1e6;
/** Lists tell lengths in parts of a second this small, or smaller. */
export const roundingSec = 0.002;

/**
 * The pictures that are to be seen. Others that were cut away lead to them: between two parts,
 * these stand only for a millionth of a second each.
 */
export function cutPictures({ samples, edits }: Track): CutTrack {
	const { times, keys } = samples;
	const shown = Array.from(times.keys()).sort(
		(a, b) => (times[a] as number) - (times[b] as number),
	);
	const places = new Map(shown.map((sample, place) => [sample, place]));
	const placeOf = (sample: number) => places.get(sample) as number;
	const timeAt = (place: number) => times[shown[place] as number] as number;
	const cut: { sample: number; time: number }[][] = [];
	let begin = 0;
	let before = -1;
	let playedSec = 0;
	for (const { fromSec, toSec } of edits) {
		let first = shown.findLastIndex(
			(_, place) => timeAt(place) <= fromSec + roundingSec,
		);
		first = Math.max(0, first);
		const last = shown.findLastIndex(
			(_, place) => timeAt(place) < toSec - roundingSec,
		);
		if (last < first) continue;
		const seen = shown.slice(first, last + 1);
		let from = seen.reduce((a, b) => Math.min(a, b));
		while (from > 0 && !(isKey(from) && placeOf(from) <= first)) from--;
		const to = seen.reduce((a, b) => Math.max(a, b));
		const needed = Array.from({ length: to - from + 1 }, (_, i) => from + i);
		const inOrder = needed.toSorted((a, b) => placeOf(a) - placeOf(b));
		if (!cut.length) begin = inOrder.findIndex((s) => placeOf(s) === first);
		const times = new Map<number, number>();
		for (const sample of inOrder) {
			const place = placeOf(sample);
			const filmedSec = Math.min(Math.max(timeAt(place), fromSec), toSec);
			const atSec = playedSec + filmedSec - fromSec;
			const isFirst = !cut.length && place < first;
			const wanted = isFirst ? 0 : begin + Math.round(atSec * unseenScale);
			before = Math.max(before + 1, wanted);
			times.set(sample, before);
		}
		cut.push(
			needed.map((sample) => ({ sample, time: times.get(sample) as number })),
		);
		playedSec += toSec - fromSec;
	}
	const all = cut.flat();
	return {
		samples: all.map(({ sample }) => sample),
		times: all.map(({ time }) => time),
		scale: unseenScale,
		begin,
		end: Math.max(before + 1, begin + Math.round(playedSec * unseenScale)),
	};

	function isKey(sample: number): boolean {
		return !keys || keys.has(sample);
	}
}

/** Decoders need a piece of sound before the first that is heard. */
const leadIn = 1;

/**
 * The pieces of sound that are to be heard. They are longer than pictures and can't be cut:
 * each that is left is the one that sounds in its middle.
 */
export function cutSound({ samples: filmed, edits }: Track): CutTrack {
	const { times, stepSec, scale } = filmed;
	const first = edits[0]?.fromSec ?? 0;
	const firstSample = Math.max(0, Math.floor(first / stepSec) - leadIn);
	const beginSec = first - firstSample * stepSec;
	const lengthSec = edits.reduce((sum, edit) => sum + lengthOf(edit), 0);
	const samples: number[] = [];
	for (;;) {
		const playedSec = (samples.length + 0.5) * stepSec - beginSec;
		if (playedSec - stepSec / 2 >= lengthSec) break;
		const sample = Math.floor(sourceAt(edits, playedSec) / stepSec);
		if (sample >= times.length) break;
		samples.push(sample);
	}
	const step = Math.round(stepSec * scale);
	return {
		samples,
		times: samples.map((_, index) => index * step),
		scale,
		begin: Math.round(beginSec * scale),
		end: samples.length * step,
	};
}

const lengthOf = ({ fromSec, toSec }: Edit) => toSec - fromSec;

function sourceAt(edits: readonly Edit[], playedSec: number): number {
	let left = playedSec;
	for (const edit of edits.slice(0, -1)) {
		if (left < lengthOf(edit)) return edit.fromSec + left;
		left -= lengthOf(edit);
	}
	return (edits.at(-1)?.fromSec ?? 0) + left;
}
