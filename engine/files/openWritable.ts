import { type FileAccess, handleAt, openFileAccess } from "./fileAccess.ts";

export type FilePart = Blob | BufferSource | string;

/**
 * Writes one of the site's private files from a worker. It takes parts, one after the other or
 * each at its `position`; the file is there once the stream is closed.
 */
export async function openWritable(place: string): Promise<WritableStream> {
	const handle = await handleAt(place);
	return "createWritable" in handle
		? handle.createWritable()
		: directWritable(await openFileAccess(place));
}

/** The same for Safari before 26. */
export function directWritable(access: FileAccess): WritableStream {
	let end = 0;
	type Chunk = FilePart | { data: FilePart; position: number };
	const write = async (chunk: Chunk) => {
		const isPlaced = typeof chunk === "object" && "position" in chunk;
		const { data, position } = isPlaced
			? chunk
			: { data: chunk, position: end };
		const bytes = new Uint8Array(await new Response(data).arrayBuffer());
		if (access.write(bytes, { at: position }) < bytes.length)
			throw new DOMException("No room for a file", "QuotaExceededError");
		end = position + bytes.length;
	};
	return new WritableStream<Chunk>({
		// A stream that has failed is neither closed nor aborted, and nobody can remove an open file.
		write: (chunk) =>
			write(chunk).catch((error) => {
				access.close();
				throw error;
			}),
		close() {
			try {
				access.flush();
			} finally {
				access.close();
			}
		},
		abort: () => access.close(),
	});
}

/** Writes parts one after the other. Unless all of them arrive, the file stays as it was. */
export async function writeParts(
	writable: WritableStream,
	parts: Iterable<FilePart> | AsyncIterable<FilePart>,
	written: (part: FilePart) => void = () => {},
): Promise<void> {
	const writer = writable.getWriter();
	try {
		for await (const part of parts) {
			await writer.write(whole(part));
			written(part);
		}
		await writer.close();
	} catch (error) {
		await writer.abort().catch(() => {});
		throw error;
	}
}

/** Safari writes all of a buffer, also where just a part of it was meant (WebKit's bug 302733). */
function whole(part: FilePart): FilePart {
	return ArrayBuffer.isView(part) && part.byteLength < part.buffer.byteLength
		? new Uint8Array(part.buffer, part.byteOffset, part.byteLength).slice()
		: part;
}
