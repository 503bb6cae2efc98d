/** Where the boxes of such a file may lie that tell what it holds: behind a few others. */
const mostBoxes = 16;
/** What it holds is told in less than this. */
const mostTold = 1 << 24;

interface Box {
	type: string;
	/** From where to where its content lies. */
	from: number;
	to: number;
}

/** What a camera has noted in a HEIC or AVIF file: an item of its own among the pictures. */
export async function heifNotes(
	photo: Blob,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
	try {
		const meta = await metaOf(photo);
		const place = meta && placeOfNotes(meta);
		if (!place) return undefined;
		const { from, to, isInMeta } = place;
		const bytes = isInMeta
			? meta.slice(from, to)
			: new Uint8Array(await photo.slice(from, to).arrayBuffer());
		// Before them, it says how much else there is, such as "Exif".
		return bytes.subarray(4 + viewOf(bytes).getUint32(0));
	} catch {
		// The file is damaged or cut short, which is no reason not to use the photo.
		return undefined;
	}
}

const viewOf = ({ buffer, byteOffset, length }: Uint8Array<ArrayBuffer>) =>
	new DataView(buffer, byteOffset, length);

/** The box with the list of all items. */
async function metaOf(
	photo: Blob,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
	for (let at = 0, count = 0; count < mostBoxes && at < photo.size; count++) {
		const head = new Uint8Array(await photo.slice(at, at + 16).arrayBuffer());
		const box = boxAt(head, 0, photo.size - at);
		const size = box.to;
		if (box.type === "meta" && size < mostTold)
			return new Uint8Array(
				await photo.slice(at + box.from, at + size).arrayBuffer(),
			);
		at += size;
	}
	return undefined;
}

function boxAt(bytes: Uint8Array<ArrayBuffer>, at: number, end: number): Box {
	const view = viewOf(bytes);
	const type = String.fromCharCode(...bytes.subarray(at + 4, at + 8));
	const size = view.getUint32(at);
	if (size === 1)
		return {
			type,
			from: at + 16,
			to: at + Number(view.getBigUint64(at + 8)),
		};
	if (size && size < 8) throw new Error("No box is as small as that.");
	return { type, from: at + 8, to: size ? at + size : end };
}

function* boxesIn(bytes: Uint8Array<ArrayBuffer>, from: number, to: number) {
	for (let at = from; at + 8 <= to; ) {
		const box = boxAt(bytes, at, to);
		yield box;
		at = box.to;
	}
}

/** Where the notes lie in the file, or in this box itself. */
function placeOfNotes(meta: Uint8Array<ArrayBuffer>) {
	const boxes = [...boxesIn(meta, 4, meta.length)];
	const find = (type: string) => boxes.find((box) => box.type === type);
	const [items, places] = [find("iinf"), find("iloc")];
	const item = items && itemOfNotes(meta, items);
	const place = places && item && placeOf(meta, places, item);
	if (!place) return undefined;
	const { from, to, isInMeta } = place;
	const data = isInMeta ? (find("idat")?.from ?? 0) : 0;
	return { from: data + from, to: data + to, isInMeta };
}

function itemOfNotes(
	meta: Uint8Array<ArrayBuffer>,
	{ from, to }: Box,
): number | undefined {
	const view = viewOf(meta);
	const first = from + (view.getUint8(from) ? 8 : 6);
	for (const item of boxesIn(meta, first, to)) {
		const isLong = view.getUint8(item.from) > 2;
		const at = item.from + (isLong ? 10 : 8);
		if (String.fromCharCode(...meta.subarray(at, at + 4)) === "Exif")
			return isLong
				? view.getUint32(item.from + 4)
				: view.getUint16(item.from + 4);
	}
	return undefined;
}

/** Where an item lies; those that are scattered are no notes. */
function placeOf(
	meta: Uint8Array<ArrayBuffer>,
	{ from }: Box,
	item: number,
): { from: number; to: number; isInMeta: boolean } | undefined {
	const view = viewOf(meta);
	let at = from;
	const next = (bytes: number): number => {
		const start = at;
		at += bytes;
		if (bytes === 8) return Number(view.getBigUint64(start));
		if (bytes === 4) return view.getUint32(start);
		if (bytes === 2) return view.getUint16(start);
		return bytes ? view.getUint8(start) : 0;
	};
	const version = next(1);
	next(1);
	next(2);
	const sizes = next(2);
	const [offset, length, base, index] = [12, 8, 4, 0].map(
		(shift) => (sizes >> shift) & 15,
	) as [number, number, number, number];
	const long = version < 2 ? 2 : 4;
	for (let left = next(long); left > 0; left--) {
		const id = next(long);
		const isInMeta = version > 0 && (next(2) & 15) === 1;
		next(2);
		const start = next(base);
		const parts = next(2);
		for (let part = 0; part < parts; part++) {
			if (version > 0) next(index);
			const begin = start + next(offset);
			const size = next(length);
			if (id === item && parts === 1)
				return { from: begin, to: begin + size, isInMeta };
		}
	}
	return undefined;
}
