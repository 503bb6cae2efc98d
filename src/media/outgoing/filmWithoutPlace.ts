import {
	type Box,
	boxesIn,
	boxWithin,
} from "../../../engine/media/film/filmBoxes.ts";
import { samplesOf } from "./trackSamples.ts";

/*
 * Cameras write the place, their owner and much else into boxes that no player needs, and some
 * into a track of its own beside picture and sound. All that becomes empty room of the same
 * length: what is left keeps its place in the file, and nobody copies a film of gigabytes.
 */

/** What players need, in the file itself and in the boxes of its index. */
const needed: Record<string, readonly string[]> = {
	"": ["ftyp", "moov", "mdat", "moof", "mfra", "sidx", "styp", "wide"],
	moov: ["mvhd", "trak", "mvex"],
	trak: ["tkhd", "tapt", "edts", "tref", "mdia"],
};

/** Bytes of the film, and what others read in their place. */
interface Change {
	start: number;
	end: number;
	content: Blob;
}

/** The same film without the place where it was taken; its date stays. */
export async function filmWithoutPlace(film: Blob): Promise<Blob> {
	const whole = { name: "", start: 0, content: 0, end: film.size };
	const [first] = await boxesIn(film, { ...whole, end: 8 });
	// Older cameras begin with the content, or its index.
	if (!first || !needed[""]?.includes(first.name)) return film;
	const changes = await changesIn(film, whole);
	const parts: Blob[] = [];
	let from = 0;
	for (const { start, end, content } of changes.sort(
		(a, b) => a.start - b.start,
	)) {
		parts.push(film.slice(from, start), content);
		from = end;
	}
	return new Blob([...parts, film.slice(from)], { type: film.type });
}

async function changesIn(film: Blob, outer: Box): Promise<Change[]> {
	const changes: Change[] = [];
	for (const box of await boxesIn(film, outer)) {
		if (!needed[outer.name]?.includes(box.name)) changes.push(...emptied(box));
		else if (box.name === "trak" && !(await isSeenOrHeard(film, box)))
			changes.push(...emptied(box), ...(await samplesOf(film, box)).map(blank));
		else if (needed[box.name]) changes.push(...(await changesIn(film, box)));
	}
	return changes;
}

async function isSeenOrHeard(film: Blob, track: Box): Promise<boolean> {
	const handler = await boxWithin(film, track, "mdia", "hdlr");
	if (!handler) return false;
	const { content } = handler;
	const kind = await film.slice(content + 8, content + 12).text();
	return kind === "vide" || kind === "soun";
}

/** A box that players skip. */
const emptied = ({ start, content, end }: Box): Change[] => [
	{ start: start + 4, end: start + 8, content: new Blob(["free"]) },
	blank({ start: content, end }),
];

const emptyPiece = new Blob([new Uint8Array(1 << 16)]);

/** Takes no memory, however long it is. */
function blank({ start, end }: Pick<Change, "start" | "end">): Change {
	const length = end - start;
	const pieces = Array(Math.floor(length / emptyPiece.size)).fill(emptyPiece);
	const rest = emptyPiece.slice(0, length % emptyPiece.size);
	return { start, end, content: new Blob([...pieces, rest]) };
}
