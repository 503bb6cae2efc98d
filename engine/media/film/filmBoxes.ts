/**
 * An MP4 film is a row of boxes: eight bytes with the length and the name, then what is in
 * it, often more boxes.
 */
export interface Box {
	name: string;
	/** In bytes from the beginning of the film. */
	start: number;
	content: number;
	end: number;
}

export async function readBytes(
	film: Blob,
	start: number,
	end: number,
): Promise<DataView<ArrayBuffer>> {
	return new DataView(await film.slice(start, end).arrayBuffer());
}

/** The boxes in another one, in their order. */
export async function boxesIn(
	film: Blob,
	{ content, end }: Pick<Box, "content" | "end">,
): Promise<Box[]> {
	const boxes: Box[] = [];
	for (let start = content; start + 8 <= end; ) {
		const head = await readBytes(film, start, Math.min(start + 16, end));
		const short = head.getUint32(0);
		const isLong = short === 1 && head.byteLength === 16;
		const length = isLong ? Number(head.getBigUint64(8)) : short;
		const box = {
			name: String.fromCharCode(...new Uint8Array(head.buffer, 4, 4)),
			start,
			content: start + (isLong ? 16 : 8),
			// The last one may go to the end of the film without telling its length.
			end: length < 8 ? end : Math.min(start + length, end),
		};
		boxes.push(box);
		start = box.end;
	}
	return boxes;
}

/** The box that these names lead to, if there is one. */
export async function boxWithin(
	film: Blob,
	outer: Box,
	...names: string[]
): Promise<Box | undefined> {
	let found: Box | undefined = outer;
	for (const name of names)
		found =
			found && (await boxesIn(film, found)).find((box) => box.name === name);
	return found;
}
