import { boxesIn } from "../film/filmBoxes.ts";
import { cutPictures, cutSound, roundingSec } from "./cutTrack.ts";
import { MovieIndex } from "./movieIndex.ts";
import { type Track, trackIn } from "./trackIndex.ts";
import { writeFilm } from "./writeFilm.ts";

/** With what MP4 films and their ancestors begin. */
const beginnings = ["ftyp", "moov", "mdat", "wide", "free", "skip"];
/** Longer indexes than any film has are damaged. */
const mostIndexBytes = 1 << 28;
/** Sound often goes on a little longer than its film. */
const soundRestSec = 0.1;
/** Whoever cuts where decoding can't begin leaves so much before. */
const leadSec = 1;

/**
 * The film as whoever cut it last wants it to be seen. Phones cut films without writing them
 * anew: a list tells which parts are left, and all others are still in the file. Here they
 * are gone, and nothing else changed: nobody who reads it needs to know of such lists.
 */
export async function filmAsEdited(film: Blob): Promise<Blob> {
	const name = await film.slice(4, 8).text();
	if (!beginnings.includes(name)) return film;
	const boxes = await boxesIn(film, { content: 0, end: film.size });
	const box = boxes.find(({ name }) => name === "moov");
	const isInPieces = boxes.some(({ name }) => name === "moof");
	if (!box || isInPieces || box.end - box.start > mostIndexBytes) return film;
	try {
		const bytes = await film.slice(box.start, box.end).arrayBuffer();
		const index = new MovieIndex(bytes);
		const parts = index.partsOf(index.whole).filter((part) => {
			const handler = index.find(part, "mdia", "hdlr");
			const kind = handler && index.textAt(handler.content + 8);
			return kind === "vide" || kind === "soun";
		});
		const tracks = parts.map((part) => trackIn(index, part));
		const known = tracks.filter((track) => track !== undefined);
		if (known.length < tracks.length || !known.some(isCut)) return film;
		const cut = known.map((track) => ({
			...track,
			cut: track.isVideo ? cutPictures(track) : cutSound(track),
		}));
		const type = boxes.find(({ name }) => name === "ftyp");
		return writeFilm(
			film,
			film.slice(type?.start ?? 0, type?.end ?? 0),
			index,
			cut,
		);
	} catch (error) {
		// Whoever opens it says what is wrong with it.
		if (error instanceof RangeError) return film;
		throw error;
	}
}

/** A little before the first part only helps to decode it. */
function isCut({ isVideo, edits, samples }: Track): boolean {
	const { fromSec = 0, toSec = 0 } = edits[0] ?? {};
	const restSec = samples.endSec - toSec;
	const pictureRestSec = Math.max(roundingSec, samples.stepSec / 2);
	const allowed = isVideo ? pictureRestSec : soundRestSec;
	return edits.length > 1 || fromSec > leadSec || restSec > allowed;
}
