/*
 * Runs one FFmpeg or ffprobe command line in a worker. A posted order brings the compiled module,
 * the arguments and the files; these are put into the program's file system under the paths that
 * the arguments use. Log lines and progress go back while it runs, and then either "ended" or
 * "failed" as the last news.
 */
import createFFmpegCore, { type FFmpegCore } from "@ffmpeg/core";
import {
	type FileAccess,
	openFileAccess,
} from "../../../engine/export/fileAccess.ts";
import { addInput, addOutput } from "./deviceFiles.ts";

// A thread that runs one command line and ends.

export interface FfmpegOrder {
	module: WebAssembly.Module;
	program: "ffmpeg" | "ffprobe";
	args: string[];
	inputs: { path: string; file: File }[];
	outputs: { path: string; handle: FileSystemFileHandle }[];
}

export type FfmpegNews =
	| { kind: "progress"; fraction: number }
	| { kind: "log"; line: string }
	| { kind: "ended"; returnCode: number }
	| { kind: "failed"; message: string };

const tell = (news: FfmpegNews) => postMessage(news);

/** Phones may lack the memory for it; the program itself would wait for ever then. */
function start(module: WebAssembly.Module): Promise<FFmpegCore> {
	return new Promise((resolve, reject) => {
		createFFmpegCore({
			instantiateWasm(imports, done) {
				// A failed instantiation has to reject here, because the loader only waits for
				// `done`.
				WebAssembly.instantiate(module, imports).then(done, reject);
				return {};
			},
		}).then(resolve, reject);
	});
}

async function run(order: FfmpegOrder): Promise<number> {
	const core = await start(order.module);
	core.setLogger(({ message }) => tell({ kind: "log", line: message }));
	// Fractions outside the range are clamped: 1.2 is told as 1.
	core.setProgress(({ progress }) =>
		tell({ kind: "progress", fraction: Math.min(1, Math.max(0, progress)) }),
	);
	for (const { path, file } of order.inputs) addInput(core, path, file);
	const accesses: FileAccess[] = [];
	try {
		for (const { path, handle } of order.outputs) {
			const access = await openFileAccess(handle);
			accesses.push(access);
			addOutput(core, path, access);
		}
		// The call blocks this thread until the command is through, so the files must be in place
		// before it.
		return order.program === "ffmpeg"
			? core.exec(...order.args)
			: core.ffprobe(...order.args);
	} finally {
		// Runs after an exception too, and closes just those files that were opened.
		for (const access of accesses) {
			access.flush();
			access.close();
		}
	}
}

addEventListener("message", ({ data }: MessageEvent<FfmpegOrder>) => {
	run(data).then(
		(returnCode) => tell({ kind: "ended", returnCode }),
		(error) => tell({ kind: "failed", message: `${error?.message ?? error}` }),
	);
});
