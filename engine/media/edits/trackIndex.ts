import type { MovieIndex, Part } from "./movieIndex.ts";

/** A part of what was filmed, in seconds. */
export interface Edit {
	fromSec: number;
	toSec: number;
}

/** A picture, or a piece of sound: where it lies in the file, and when it is shown. */
interface Samples {
	offsets: Float64Array;
	sizes: Float64Array;
	/** In seconds, in the order in which they are decoded. */
	times: Float64Array;
	/** Undefined when each can be decoded by itself. */
	keys: ReadonlySet<number> | undefined;
	/** Parts of a second in which the file tells times. */
	scale: number;
	/** How long most of them last. */
	stepSec: number;
	/** When the last one is over. */
	endSec: number;
}

export interface Track {
	part: Part;
	isVideo: boolean;
	/** Its content begins that much after the film. */
	delaySec: number;
	edits: Edit[];
	samples: Samples;
}

/** More of them are single numbers of raw sound, which phones don't make. */
const mostSamples = 5e6;

/** What is to be seen or heard of a track; undefined where that is more than cuts. */
export function trackIn(index: MovieIndex, part: Part): Track | undefined {
	const { bytes } = index;
	const header = index.find(part, "mdia", "mdhd");
	const handler = index.find(part, "mdia", "hdlr");
	const table = index.find(part, "mdia", "minf", "stbl");
	const movie = index.find(index.whole, "mvhd");
	if (!header || !handler || !table || !movie) return undefined;
	const scale = bytes.getUint32(index.afterDates(header).at);
	const samples = samplesIn(index, table, scale);
	if (!samples) return undefined;
	const movieScale = bytes.getUint32(index.afterDates(movie).at);
	const list = index.find(part, "edts", "elst");
	const edits: Edit[] = [];
	let delaySec = 0;
	const count = list ? bytes.getUint32(list.content + 4) : 0;
	for (let entry = 0; list && entry < count; entry++) {
		const isLong = bytes.getUint8(list.content) === 1;
		const at = list.content + 8 + entry * (isLong ? 20 : 12);
		const length = isLong
			? Number(bytes.getBigUint64(at))
			: bytes.getUint32(at);
		const from = isLong
			? Number(bytes.getBigInt64(at + 8))
			: bytes.getInt32(at + 4);
		const lengthSec = length / movieScale;
		if (from === -1 && !edits.length) delaySec += lengthSec;
		else if (from < 0 || bytes.getUint32(at + (isLong ? 16 : 8)) !== 1 << 16)
			return undefined;
		else
			edits.push({
				fromSec: from / scale,
				// Without a length, it goes on to the end.
				toSec: length ? from / scale + lengthSec : samples.endSec,
			});
	}
	if (!edits.length) edits.push({ fromSec: 0, toSec: samples.endSec });
	const isVideo = index.textAt(handler.content + 8) === "vide";
	return { part, isVideo, delaySec, edits, samples };
}

function samplesIn(
	index: MovieIndex,
	table: Part,
	scale: number,
): Samples | undefined {
	const { bytes } = index;
	const at = (name: string) => index.find(table, name)?.content;
	const [sizesAt, runsAt, stepsAt] = [at("stsz"), at("stsc"), at("stts")];
	const [shortAt, longAt] = [at("stco"), at("co64")];
	const placesAt = shortAt ?? longAt;
	if (!sizesAt || !runsAt || !stepsAt || !placesAt) return undefined;

	const count = bytes.getUint32(sizesAt + 8);
	if (!count || count > mostSamples) return undefined;
	const sizeOfAll = bytes.getUint32(sizesAt + 4);
	const sizes = Float64Array.from(
		{ length: count },
		(_, i) => sizeOfAll || bytes.getUint32(sizesAt + 12 + 4 * i),
	);

	const offsets = new Float64Array(count);
	const runs = bytes.getUint32(runsAt + 4);
	let sample = 0;
	let run = 0;
	for (let chunk = 0; chunk < bytes.getUint32(placesAt + 4); chunk++) {
		// Each run tells from which chunk on there are so many samples in one.
		if (
			run + 1 < runs &&
			bytes.getUint32(runsAt + 8 + 12 * (run + 1)) === chunk + 1
		)
			run++;
		let place = shortAt
			? bytes.getUint32(placesAt + 8 + 4 * chunk)
			: Number(bytes.getBigUint64(placesAt + 8 + 8 * chunk));
		const within = bytes.getUint32(runsAt + 12 + 12 * run);
		for (let i = 0; i < within && sample < count; i++, sample++) {
			offsets[sample] = place;
			place += sizes[sample] as number;
		}
	}

	const times = new Float64Array(count);
	let [now, sampleAt] = [0, 0];
	let usual = { step: 0, samples: 0 };
	for (const [step, samples] of pairsAt(bytes, stepsAt)) {
		if (samples > usual.samples) usual = { step, samples };
		for (let i = 0; i < samples && sampleAt < count; i++, now += step)
			times[sampleAt++] = now / scale;
	}
	const laterAt = at("ctts");
	sampleAt = 0;
	for (const [later, samples] of laterAt ? pairsAt(bytes, laterAt) : [])
		for (let i = 0; i < samples && sampleAt < count; i++)
			// Some are shown earlier: then the number is below 0.
			times[sampleAt] = (times[sampleAt++] as number) + (later | 0) / scale;

	const keysAt = at("stss");
	const keys = keysAt
		? new Set(
				Array.from(
					{ length: bytes.getUint32(keysAt + 4) },
					(_, i) => bytes.getUint32(keysAt + 8 + 4 * i) - 1,
				),
			)
		: undefined;
	const stepSec = usual.step / scale;
	const firstSec = times.reduce((a, b) => Math.min(a, b));
	const endSec = firstSec + now / scale;
	return { offsets, sizes, times, keys, scale, stepSec, endSec };
}

function* pairsAt(
	bytes: DataView,
	at: number,
): Generator<[value: number, samples: number]> {
	for (let entry = 0; entry < bytes.getUint32(at + 4); entry++)
		yield [
			bytes.getUint32(at + 12 + 8 * entry),
			bytes.getUint32(at + 8 + 8 * entry),
		];
}
