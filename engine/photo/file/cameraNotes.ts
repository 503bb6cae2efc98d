import { headOf, partsOf } from "../../media/pictures/fileParts.ts";
import { imageTypeOf } from "../../media/pictures/imageType.ts";
import { heifNotes } from "./heifNotes.ts";

/** What cameras tell of a photo, and everybody may know: when and how it was taken. */
const inPhoto = [
	...[0x010f, 0x0110], // Maker and model of the camera.
	0x0132, // Date.
];
const inDetails = [
	...[0x829a, 0x829d, 0x8822, 0x8827], // Exposure and sensitivity.
	...[0x9003, 0x9004, 0x9010, 0x9011, 0x9012], // Dates and their time zones.
	...[0x9201, 0x9202, 0x9203, 0x9204, 0x9205, 0x9207, 0x9208, 0x9209, 0x920a],
	...[0x9290, 0x9291, 0x9292], // Parts of seconds.
	...[0xa402, 0xa403, 0xa404, 0xa405, 0xa406],
	...[0xa432, 0xa433, 0xa434], // Lens.
];
const detailsTag = 0x8769;
/** How the camera was held. */
export const turnTag = 0x0112;

/** Bytes of one value, by the kind of its field. */
const sizes = [0, 1, 1, 2, 4, 8, 1, 1, 2, 4, 8, 4, 8];

interface Field {
	tag: number;
	kind: number;
	count: number;
	content: Uint8Array<ArrayBuffer>;
}

/**
 * The notes of a photo's camera for a copy that others may get: without the place where it was
 * taken, its small picture, which shows it unedited, and anything that nobody can name.
 */
export async function shareableNotes(
	photo: Blob,
	/** For a copy whose pixels still lie as the camera was held. */
	{ withTurn = false } = {},
): Promise<Uint8Array<ArrayBuffer> | undefined> {
	const notes = await readNotes(photo);
	if (!notes) return undefined;
	try {
		const { view, isLittle, all } = notes;
		const details = all.find(({ tag }) => tag === detailsTag);
		const detailed = details
			? readFields(view, isLittle, view.getUint32(details.at, isLittle))
			: [];
		return writeNotes(
			isLittle,
			all.filter(
				({ tag }) => inPhoto.includes(tag) || (withTurn && tag === turnTag),
			),
			detailed.filter(({ tag }) => inDetails.includes(tag)),
		);
	} catch {
		// They are damaged, which is no reason not to save the photo.
		return undefined;
	}
}

/** Whether the camera may not have been held as the photo is to be seen. */
export async function mayBeTurned(photo: Blob): Promise<boolean> {
	const start = new Uint8Array(await photo.slice(0, 16).arrayBuffer());
	const type = imageTypeOf(start);
	// They tell it in ways of their own, beside what the camera notes.
	if (type === "image/webp" || type === "image/avif") return true;
	const { view, isLittle, all } = (await readNotes(photo)) ?? { all: [] };
	const turn = all.find(({ tag }) => tag === turnTag);
	return turn !== undefined && view?.getUint16(turn.at, isLittle) !== 1;
}

export async function readNotes(photo: Blob) {
	const head = await headOf(photo);
	const isHeif = startsWith(head.subarray(4), "ftyp");
	const notes = isHeif ? await heifNotes(photo) : findNotes(head);
	if (!notes) return undefined;
	const view = new DataView(notes.buffer, notes.byteOffset, notes.length);
	try {
		const isLittle = view.getUint16(0) === 0x4949;
		const start = view.getUint32(4, isLittle);
		const all = readFields(view, isLittle, start);
		return { view, isLittle, all, end: start + 2 + 12 * all.length };
	} catch {
		return undefined;
	}
}

function findNotes(
	head: Uint8Array<ArrayBuffer>,
): Uint8Array<ArrayBuffer> | undefined {
	for (const { name, content } of partsOf(head)) {
		if (name === "eXIf") return content;
		if (name === "e1" && startsWith(content, "Exif\0\0"))
			return content.subarray(6);
	}
	return undefined;
}

const startsWith = (bytes: Uint8Array, text: string) =>
	[...text].every((letter, i) => bytes[i] === letter.charCodeAt(0));

export function readFields(
	view: DataView<ArrayBuffer>,
	isLittle: boolean,
	start: number,
): (Field & { at: number })[] {
	return Array.from({ length: view.getUint16(start, isLittle) }, (_, i) => {
		const entry = start + 2 + 12 * i;
		const kind = view.getUint16(entry + 2, isLittle);
		const count = view.getUint32(entry + 4, isLittle);
		const size = (sizes[kind] ?? 0) * count;
		// Short values lie in the field itself.
		const at = size > 4 ? view.getUint32(entry + 8, isLittle) : entry + 8;
		const tag = view.getUint16(entry, isLittle);
		const from = view.byteOffset + at;
		const content = new Uint8Array(view.buffer.slice(from, from + size));
		return { tag, kind, count, at, content };
	});
}

export function writeNotes(
	isLittle: boolean,
	photo: Field[],
	details: Field[],
): Uint8Array<ArrayBuffer> {
	const listSize = (fields: number) => 2 + 12 * fields + 4;
	const detailsAt = 8 + listSize(photo.length + 1);
	let free = detailsAt + listSize(details.length);
	const values = [...photo, ...details].reduce(
		(sum, { content }) => sum + content.length + 1,
		0,
	);
	const notes = new Uint8Array(free + values);
	const view = new DataView(notes.buffer);
	view.setUint16(0, isLittle ? 0x4949 : 0x4d4d);
	view.setUint16(2, 42, isLittle);
	view.setUint32(4, 8, isLittle);
	const write = (start: number, fields: Field[]) => {
		view.setUint16(start, fields.length, isLittle);
		for (const [i, { tag, kind, count, content }] of fields.entries()) {
			const entry = start + 2 + 12 * i;
			view.setUint16(entry, tag, isLittle);
			view.setUint16(entry + 2, kind, isLittle);
			view.setUint32(entry + 4, count, isLittle);
			if (content.length <= 4) notes.set(content, entry + 8);
			else {
				view.setUint32(entry + 8, free, isLittle);
				notes.set(content, free);
				// Values begin at even places.
				free += content.length + (content.length % 2);
			}
		}
	};
	const link = new Uint8Array(4);
	new DataView(link.buffer).setUint32(0, detailsAt, isLittle);
	write(8, [...photo, { tag: detailsTag, kind: 4, count: 1, content: link }]);
	write(detailsAt, details);
	return notes;
}
