import {
	type FilePart,
	writeParts,
} from "../../../engine/files/openWritable.ts";
import { DiskFullError, isDiskFull } from "./fileErrors.ts";

export type FileData =
	Blob | BufferSource | string | ReadableStream<Uint8Array>;

/** Large enough to be fast, small enough to show progress; never held in the page. */
const sliceSize = 16 << 20;

async function* partsOf(data: FileData) {
	if (data instanceof Blob) {
		for (let at = 0; at < data.size; at += sliceSize)
			yield data.slice(at, at + sliceSize);
	} else if (data instanceof ReadableStream) {
		const reader = data.getReader();
		try {
			for (;;) {
				const { done, value } = await reader.read();
				if (done) return;
				yield value as Uint8Array<ArrayBuffer>;
			}
		} finally {
			await reader.cancel().catch(() => {});
		}
	} else yield data;
}

function sizeOf(part: FilePart): number {
	if (part instanceof Blob) return part.size;
	return typeof part === "string" ? part.length : part.byteLength;
}

/** Writes all of `data`; memory stays flat however long it is. */
export async function fillFile(
	writable: WritableStream,
	data: FileData,
	onProgress?: (writtenBytes: number) => void,
): Promise<void> {
	let written = 0;
	try {
		await writeParts(writable, partsOf(data), (part) => {
			written += sizeOf(part);
			onProgress?.(written);
		});
	} catch (error) {
		const source = data instanceof Blob ? data.slice(written) : undefined;
		throw isDiskFull(error) || (await isWronglyBlamed(source, error))
			? new DiskFullError(error)
			: error;
	}
}

/**
 * On a full disk, the browser sometimes says that the source can't be read. Whether that is
 * true shows when the same bytes are read again: from a file that has changed they don't come.
 */
async function isWronglyBlamed(
	source: Blob | undefined,
	error: unknown,
): Promise<boolean> {
	if ((error as Error).name !== "NotReadableError" || !source) return false;
	const part = source.slice(0, sliceSize);
	return part.arrayBuffer().then(
		({ byteLength }) => byteLength === part.size,
		() => false,
	);
}
