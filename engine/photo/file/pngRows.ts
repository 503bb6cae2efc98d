import { paperOf } from "../paper.ts";
import { type About, partsAbout, pngPart } from "./photoFile.ts";

/** So many rows are in memory as plain numbers at a time. */
const rowsAtOnce = 64;

/**
 * A PNG of a large photo, written as it comes: the browser's own way makes two more copies of
 * the whole photo first.
 */
export async function* pngRows(
	photo: ImageBitmap,
	about: About,
	signal?: AbortSignal,
): AsyncGenerator<Uint8Array<ArrayBuffer>> {
	const { width, height } = photo;
	const head = new DataView(new ArrayBuffer(13));
	head.setUint32(0, width);
	head.setUint32(4, height);
	// Eight bits each for red, green, blue and opacity.
	head.setUint16(8, 0x0806);
	yield Uint8Array.of(0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a);
	yield pngPart("IHDR", new Uint8Array(head.buffer));
	yield* partsAbout(about, true);
	const packing = new CompressionStream("deflate");
	const packed = packing.readable.getReader();
	const rows = packing.writable.getWriter();
	// Whoever reads hears of a failure, too.
	const end = (reason?: unknown) => rows.abort(reason).catch(() => {});
	writeRows(photo, rows, signal).catch(end);
	try {
		for (;;) {
			const { done, value } = await packed.read();
			if (done) break;
			yield pngPart("IDAT", value);
		}
	} finally {
		void end();
	}
	yield pngPart("IEND", new Uint8Array());
}

async function writeRows(
	photo: ImageBitmap,
	to: WritableStreamDefaultWriter<BufferSource>,
	signal?: AbortSignal,
): Promise<void> {
	const { width, height } = photo;
	const across = 4 * width;
	const paper = paperOf(width, rowsAtOnce);
	let above = new Uint8ClampedArray(across);
	for (let top = 0; top < height; top += rowsAtOnce) {
		signal?.throwIfAborted();
		const count = Math.min(rowsAtOnce, height - top);
		paper.clearRect(0, 0, width, rowsAtOnce);
		paper.drawImage(photo, 0, -top);
		const { data } = paper.getImageData(0, 0, width, count);
		const rows = new Uint8Array(count * (across + 1));
		for (let row = 0; row < count; row++) {
			const from = row * across;
			const at = row * (across + 1);
			// Only how each row differs from the one above is stored.
			rows[at] = 2;
			for (let i = 0; i < across; i++)
				rows[at + 1 + i] = (data[from + i] as number) - (above[i] as number);
			above = data.subarray(from, from + across);
		}
		await to.write(rows);
	}
	await to.close();
}
