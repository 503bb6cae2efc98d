import {
	type Box,
	boxWithin,
	readBytes,
} from "../../../engine/media/film/filmBoxes.ts";

/** Where the content of a track lies in its film. */
export async function samplesOf(
	film: Blob,
	track: Box,
): Promise<{ start: number; end: number }[]> {
	const table = await boxWithin(film, track, "mdia", "minf", "stbl");
	if (!table) return [];
	const read = async (name: string) => {
		const box = await boxWithin(film, table, name);
		return box && readBytes(film, box.content, box.end);
	};
	const [sizes, runs, short, long] = await Promise.all(
		["stsz", "stsc", "stco", "co64"].map(read),
	);
	const places = short ?? long;
	if (!sizes || !runs || !places) return [];
	const sizeOfAll = sizes.getUint32(4);
	let sample = 0;
	let run = 0;
	return Array.from({ length: places.getUint32(4) }, (_, chunk) => {
		// Each run tells from which chunk on there are so many samples in one.
		const isNext =
			run + 1 < runs.getUint32(4) &&
			runs.getUint32(8 + 12 * (run + 1)) === chunk + 1;
		if (isNext) run++;
		const start = short
			? short.getUint32(8 + 4 * chunk)
			: Number(places.getBigUint64(8 + 8 * chunk));
		let end = start;
		for (let more = runs.getUint32(12 + 12 * run); more > 0; more--)
			end += sizeOfAll || sizes.getUint32(12 + 4 * sample++);
		return { start, end };
	});
}
