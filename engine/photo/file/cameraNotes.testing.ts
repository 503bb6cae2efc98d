/** What a phone notes: it was held upright, on a day, at a place. */
export function cameraNotes(): Uint8Array<ArrayBuffer> {
	const notes = new Uint8Array(120);
	const view = new DataView(notes.buffer);
	const text = (at: number, text: string) =>
		notes.set(new TextEncoder().encode(text), at);
	const fields = (at: number, ...all: [number, number, number, number][]) => {
		view.setUint16(at, all.length);
		for (const [i, [tag, kind, count, value]] of all.entries()) {
			view.setUint16(at + 2 + 12 * i, tag);
			view.setUint16(at + 4 + 12 * i, kind);
			view.setUint32(at + 6 + 12 * i, count);
			// Short numbers lie at the beginning of their field.
			view.setUint32(at + 10 + 12 * i, kind === 3 ? value << 16 : value);
		}
	};
	text(0, "MM\0*\0\0\0\x08");
	fields(8, [0x112, 3, 1, 6], [0x132, 2, 20, 80], [0x8825, 4, 1, 52]);
	fields(52, [0x1d, 2, 11, 100]);
	text(80, "2026:05:04 10:20:30\0");
	text(100, "THE PLACE!\0");
	return notes;
}
