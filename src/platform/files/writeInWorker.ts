import type { FilePart } from "../../../engine/files/openWritable.ts";
import { connect, type Remote } from "../../../engine/worker/calls.ts";
import type { FileWriter } from "./fileWriterWorker.ts";

let writer: Remote<FileWriter> | undefined;

/** For browsers that write files in workers only: Safari before 26. */
export async function writeInWorker(place: string): Promise<WritableStream> {
	writer ??= connect<FileWriter>(
		new Worker(new URL("./fileWriterWorker.ts", import.meta.url), {
			type: "module",
			name: "files",
		}),
		() => ({}),
	).calls;
	const { open, write, close, abort } = writer;
	await open(place);
	return new WritableStream<FilePart>({
		// Bytes by themselves would move to the worker, away from their owner.
		write: (part) => write(place, new Blob([part])),
		close: () => close(place),
		abort: () => abort(place),
	});
}
