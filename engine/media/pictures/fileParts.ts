/** What lies in a picture's file before its pixels, in order. */
export interface FilePart {
	/** Such as "iCCP" in a PNG, or "e2" in a JPEG. */
	name: string;
	/** From where to where in the file, with its name and length. */
	start: number;
	end: number;
	content: Uint8Array<ArrayBuffer>;
}

/** Cameras note much before the pixels: sometimes another photo, or what was said meanwhile. */
const headSizes = [1 << 20, 1 << 24];

/** The start of a picture's file, with all that lies before its pixels. */
export async function headOf(file: Blob): Promise<Uint8Array<ArrayBuffer>> {
	let head = new Uint8Array();
	for (const size of headSizes) {
		head = new Uint8Array(await file.slice(0, size).arrayBuffer());
		const end = partsOf(head).at(-1)?.end;
		if (end === undefined || hasPixelsAt(head, end)) break;
	}
	return head;
}

/** Whether the parts before the pixels have all been understood. */
export const hasPixelsAt = (head: Uint8Array, at: number) =>
	head[0] === 0x89
		? String.fromCharCode(...head.subarray(at + 4, at + 8)) === "IDAT"
		: head[at + 1] === 0xda;

/** They have no content, and none before the pixels. */
const restarts = [0xd0, 0xd1, 0xd2, 0xd3, 0xd4, 0xd5, 0xd6, 0xd7];

/** In a JPEG, browsers pass over whatever else stands between two parts. */
const beginsPart = (head: Uint8Array, at: number) =>
	head[at] === 0xff && ![0, 1, 0xff, ...restarts].includes(head[at + 1] ?? 0);

/** The parts of a JPEG or PNG as far as its first bytes go; none of any other file. */
export function partsOf(head: Uint8Array<ArrayBuffer>): FilePart[] {
	const view = new DataView(head.buffer, head.byteOffset, head.length);
	const parts: FilePart[] = [];
	const has = (bytes: number, at: number) => at + bytes <= head.length;
	if (has(2, 0) && view.getUint16(0) === 0xffd8)
		for (let at = 2; has(4, at); ) {
			if (!beginsPart(head, at)) {
				at++;
				continue;
			}
			const marker = view.getUint16(at);
			const end = at + 2 + view.getUint16(at + 2);
			// From here on there are pixels.
			if (marker < 0xffc0 || marker === 0xffda || !has(0, end)) break;
			const name = (marker & 0xff).toString(16);
			parts.push({ name, start: at, end, content: head.subarray(at + 4, end) });
			at = end;
		}
	else if (has(8, 0) && view.getUint32(0) === 0x89504e47)
		for (let at = 8; has(12, at); ) {
			const end = at + 12 + view.getUint32(at);
			const name = String.fromCharCode(...head.subarray(at + 4, at + 8));
			if (name === "IDAT" || !has(0, end)) break;
			const content = head.subarray(at + 8, end - 4);
			parts.push({ name, start: at, end, content });
			at = end;
		}
	return parts;
}
