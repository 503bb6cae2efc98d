/*
 * Builds a shorter film out of the samples that are left of an old one, with the index in front of
 * the content. The bytes to keep are merged into sorted ranges, and the same list serves twice: to
 * slice the old film and to turn old sample offsets into new ones. Both uses have to agree, or
 * samples point to wrong bytes. Boxes of the index are copied where nothing changes, while
 * durations, edits and sample tables are written anew.
 */
import type { CutTrack } from "./cutTrack.ts";
import type { MovieIndex, Part } from "./movieIndex.ts";
import type { Track } from "./trackIndex.ts";

type Bytes = Uint8Array<ArrayBuffer>;
type LeftTrack = Track & { cut: CutTrack };

/** Bytes of the old film that are in the new one, too. */
interface Range {
	start: number;
	end: number;
	/** Where they lie among all that are left. */
	at: number;
}

/** A film with what is left of its tracks; their bytes are read only when they are used. */
export function writeFilm(
	film: Blob,
	type: Blob,
	index: MovieIndex,
	tracks: readonly LeftTrack[],
): Blob {
	const ranges = rangesOf(tracks);
	const indexFrom = (contentAt: number) =>
		movieBox(index, tracks, (offset) => contentAt + placeIn(ranges, offset));
	const last = ranges.at(-1);
	const length = last ? last.at + last.end - last.start : 0;
	// A length of 1 says that the real one follows in eight bytes, so the content may exceed 4 GB.
	// The 16 is this head itself: 4 + 4 + 8.
	const head = joined([u32(1), text("mdat"), u64(length + 16)]);
	// The index holds offsets that depend on its own length. A first build from 0 tells that
	// length, because each offset takes eight bytes whatever its value; the second build gets the
	// true beginning.
	const before = type.size + indexFrom(0).length + head.length;
	const content = ranges.map(({ start, end }) => film.slice(start, end));
	return new Blob([type, indexFrom(before), head, ...content], {
		type: film.type,
	});
}

function rangesOf(tracks: readonly LeftTrack[]): Range[] {
	const left = tracks
		.flatMap(({ samples: { offsets, sizes }, cut }) =>
			cut.samples.map((sample) => {
				const start = offsets[sample] as number;
				return { start, end: start + (sizes[sample] as number) };
			}),
		)
		.sort((a, b) => a.start - b.start);
	const ranges: Range[] = [];
	for (const { start, end } of left) {
		const last = ranges.at(-1);
		// Ranges that touch or overlap become one, so bytes that two samples share are kept once.
		// Samples at 100–150, 150–180 and 300–320 give 100–180 at 0 and 300–320 at 80.
		if (last && start <= last.end) last.end = Math.max(last.end, end);
		else {
			const at = last ? last.at + last.end - last.start : 0;
			ranges.push({ start, end, at });
		}
	}
	return ranges;
}

function placeIn(ranges: readonly Range[], offset: number): number {
	let low = 0;
	let high = ranges.length - 1;
	while (low < high) {
		// Finds the last range that starts at or before the offset. Rounding up matters: with low
		// 0 and high 1, rounding down would choose 0 again and never end. The offset has to lie in
		// a range: 310 in 300–320 at 80 gives 90.
		const middle = (low + high + 1) >> 1;
		if ((ranges[middle] as Range).start <= offset) low = middle;
		else high = middle - 1;
	}
	const { start, at } = ranges[low] as Range;
	return at + offset - start;
}

function movieBox(
	index: MovieIndex,
	tracks: readonly LeftTrack[],
	placeOf: (offset: number) => number,
): Bytes {
	const header = index.find(index.whole, "mvhd") as Part;
	const scale = index.bytes.getUint32(index.afterDates(header).at);
	// In units of the whole film, not of the track: a delay of 0.5 s and a cut of 90000 at scale
	// 90000 give 1500 when the film's scale is 1000.
	const lengthOf = ({ delaySec, cut }: LeftTrack) =>
		Math.round((delaySec + (cut.end - cut.begin) / cut.scale) * scale);
	const whole = Math.max(...tracks.map(lengthOf));
	const parts = index.partsOf(index.whole).flatMap((part) => {
		if (part.name === "mvhd") return withDuration(index, part, 4, whole);
		if (part.name !== "trak") return index.copyOf(part);
		// A track that is not among those given is left out of the new index.
		const track = tracks.find((track) => track.part.start === part.start);
		return track
			? trackBox(index, track, { scale, length: lengthOf(track), placeOf })
			: [];
	});
	return box("moov", ...parts);
}

function trackBox(
	index: MovieIndex,
	{ part, delaySec, samples, cut }: LeftTrack,
	film: { scale: number; length: number; placeOf(offset: number): number },
): Bytes {
	const delay = Math.round(delaySec * film.scale);
	// A delay is an edit without media, marked by the time -1. The second edit shows the cut from
	// its begin for the rest, so that both together last exactly the track's length. 1 << 16 is
	// normal speed.
	const edits = [
		...(delay ? [u64(delay), u64(-1), u32(1 << 16)] : []),
		...[u64(film.length - delay), u64(cut.begin), u32(1 << 16)],
	];
	const list = box("elst", u32(1 << 24), u32(delay ? 2 : 1), ...edits);
	// Copies a box with some inner ones replaced. An empty list removes a box, since only a
	// missing entry falls back to the copy.
	const within = (outer: Part, changed: Record<string, () => Bytes[]>) =>
		box(
			outer.name,
			...index
				.partsOf(outer)
				.flatMap((inner) => changed[inner.name]?.() ?? [index.copyOf(inner)]),
		);
	const find = (...names: string[]) => index.find(part, ...names) as Part;
	const media = find("mdia");
	const header = find("mdia", "mdhd");
	// The last four bytes of the old header hold the language, in the short and the long version
	// alike.
	const language = index.copyOf({ ...header, start: header.end - 4 });
	const newHeader = box(
		"mdhd",
		...[u32(1 << 24), u64(0), u64(0), u32(cut.scale), u64(cut.end), language],
	);
	const info = find("mdia", "minf");
	const description = index.copyOf(find("mdia", "minf", "stbl", "stsd"));
	const table = () => [
		box("stbl", description, ...sampleTables(samples, cut, film.placeOf)),
	];
	return within(part, {
		// The new edit list goes in behind the track header, so that a track which had none gets
		// one too.
		tkhd: () => [
			withDuration(index, find("tkhd"), 8, film.length),
			box("edts", list),
		],
		edts: () => [],
		// What it refers to may be gone.
		tref: () => [],
		mdia: () => [
			within(media, {
				mdhd: () => [newHeader],
				minf: () => [within(info, { stbl: table })],
			}),
		],
	});
}

function sampleTables(
	{ offsets, sizes, keys }: Track["samples"],
	{ samples, times, end }: CutTrack,
	placeOf: (offset: number) => number,
): Bytes[] {
	const places = samples.map((sample) => placeOf(offsets[sample] as number));
	const lengths = samples.map((sample) => sizes[sample] as number);
	// Decoding keeps the pace of what is shown.
	const decoded = times.toSorted((a, b) => a - b);
	// The times 0, 3, 1, 2 with end 4 are decoded at 0, 1, 2, 3, in steps of 1, and shown 0, 2,
	// -1, -1 later. The steps count from 0, so the earliest time has to be 0.
	const steps = decoded.map((time, i) => (decoded[i + 1] ?? end) - time);
	const later = times.map((time, i) => time - (decoded[i] as number));
	const numbers = samples.flatMap((sample, i) =>
		keys?.has(sample) ? [i + 1] : [],
	);
	const count = u32(samples.length);
	// Each sample is a chunk of its own, so one stsc entry does for all of them. Version 1 of ctts
	// allows shifts below 0. Without stss, every sample counts as a key.
	return [
		box("stts", u32(0), ...runsOf(steps)),
		...(later.some((step) => step)
			? [box("ctts", u32(1 << 24), ...runsOf(later))]
			: []),
		...(keys
			? [box("stss", u32(0), u32(numbers.length), ...numbers.map(u32))]
			: []),
		box("stsz", u32(0), u32(0), count, ...lengths.map(u32)),
		box("stsc", u32(0), u32(1), u32(1), u32(1), u32(1)),
		box("co64", u32(0), count, ...places.map(u64)),
	];
}

/** Equal numbers that follow each other are written once, behind how many there are. */
function runsOf(values: readonly number[]): Bytes[] {
	const runs: { count: number; value: number }[] = [];
	for (const value of values) {
		const last = runs.at(-1);
		if (last?.value === value) last.count++;
		else runs.push({ count: 1, value });
	}
	// 5, 5, 7 becomes 2 runs: 2 times 5, then 1 time 7.
	return [
		u32(runs.length),
		...runs.flatMap(({ count, value }) => [u32(count), u32(value)]),
	];
}

function withDuration(
	index: MovieIndex,
	part: Part,
	bytesBetween: number,
	duration: number,
): Bytes {
	const { at, isLong } = index.afterDates(part);
	const copy = index.copyOf(part);
	const written = isLong ? u64(duration) : u32(duration);
	// The position counts from the beginning of the index, the copy from that of the box. In
	// between lie the scale in mvhd, or the track's number and a reserved field in tkhd.
	copy.set(written, at - part.start + bytesBetween);
	return copy;
}

function box(name: string, ...parts: Bytes[]): Bytes {
	const length = parts.reduce((sum, part) => sum + part.length, 8);
	return joined([u32(length), text(name), ...parts]);
}

function joined(parts: readonly Bytes[]): Bytes {
	const all = new Uint8Array(
		parts.reduce((sum, { length }) => sum + length, 0),
	);
	let at = 0;
	for (const part of parts) {
		all.set(part, at);
		at += part.length;
	}
	return all;
}

const text = (letters: string): Bytes => new TextEncoder().encode(letters);

function u32(value: number): Bytes {
	const bytes = new Uint8Array(4);
	new DataView(bytes.buffer).setUint32(0, value);
	return bytes;
}

function u64(value: number): Bytes {
	const bytes = new Uint8Array(8);
	// Signed, for the -1 of an empty edit. BigInt throws on fractions, so callers have to pass
	// whole numbers.
	new DataView(bytes.buffer).setBigInt64(0, BigInt(value));
	return bytes;
}
