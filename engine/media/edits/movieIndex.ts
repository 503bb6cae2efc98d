/** A box of a film's index, in bytes from the index's beginning. */
export interface Part {
	name: string;
	start: number;
	content: number;
	end: number;
}

/**
 * The index of an MP4 film, which is a few megabytes at most and read at once: boxes in
 * boxes, that say where each picture and each piece of sound lies and when it is shown.
 */
export class MovieIndex {
	readonly bytes: DataView<ArrayBuffer>;
	readonly whole: Part;

	constructor(bytes: ArrayBuffer) {
		this.bytes = new DataView(bytes);
		const end = bytes.byteLength;
		this.whole = { name: "moov", start: 0, content: 8, end };
	}

	partsOf({ content, end }: Part): Part[] {
		const parts: Part[] = [];
		for (let start = content; start + 8 <= end; ) {
			const length = this.bytes.getUint32(start);
			const part = {
				name: this.textAt(start + 4),
				start,
				content: start + 8,
				end: length < 8 ? end : Math.min(start + length, end),
			};
			parts.push(part);
			start = part.end;
		}
		return parts;
	}

	find(outer: Part | undefined, ...names: string[]): Part | undefined {
		let found = outer;
		for (const name of names)
			found = found && this.partsOf(found).find((part) => part.name === name);
		return found;
	}

	textAt(at: number): string {
		return String.fromCharCode(...new Uint8Array(this.bytes.buffer, at, 4));
	}

	copyOf({ start, end }: Part): Uint8Array<ArrayBuffer> {
		return new Uint8Array(this.bytes.buffer.slice(start, end));
	}

	/** Where a header goes on after its dates, and whether its times take eight bytes each. */
	afterDates({ content }: Part): { at: number; isLong: boolean } {
		const isLong = this.bytes.getUint8(content) === 1;
		return { at: content + (isLong ? 20 : 12), isLong };
	}
}
