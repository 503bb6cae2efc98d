import wasmUrl from "@ffmpeg/core/wasm?url";
import { openStorageFile } from "../../backend/storage/storageFiles.ts";
import { localBase, stageLocalFile } from "../../platform/files/localFiles.ts";
import type { FfmpegNews, FfmpegOrder } from "./ffmpegWorker.ts";

export interface FfmpegRun {
	/** "ffmpeg" unless given. */
	program?: "ffprobe";
	/** Each argument is one element, whatever characters it holds. */
	args: readonly string[];
	/** Files that the arguments name inside a filter or a list. */
	reads?: readonly string[];
	onProgress?: (fraction: number) => void;
}

export interface FfmpegResult {
	returnCode: number;
	log: string;
}

/** The return code of a session that was cancelled. */
export const cancelledCode = -5;

let loading: Promise<WebAssembly.Module> | undefined;

/** The program has 32 MB: it is loaded when it is first needed, and kept. */
function loadFfmpeg(): Promise<WebAssembly.Module> {
	loading ??= WebAssembly.compileStreaming(fetch(wasmUrl)).catch((error) => {
		loading = undefined;
		throw error;
	});
	return loading;
}

const running = new Map<FfmpegRun, AbortController>();

/** Ends the running sessions that `concerns` picks. */
export function cancelFfmpegSessions(
	concerns: (run: FfmpegRun) => boolean = () => true,
): void {
	for (const [run, session] of running) if (concerns(run)) session.abort();
}

/**
 * Runs FFmpeg in a thread of its own. Outputs take their places only when it ends well;
 * otherwise what was there is still there.
 */
export async function runFfmpegSession(run: FfmpegRun): Promise<FfmpegResult> {
	const session = new AbortController();
	running.set(run, session);
	try {
		return await runWithFiles(run, session.signal);
	} finally {
		running.delete(run);
	}
}

async function runWithFiles(
	run: FfmpegRun,
	cancelled: AbortSignal,
): Promise<FfmpegResult> {
	const { inputs, outputs } = filesOf(run);
	const opened = await Promise.all(
		inputs.map(async (path) => ({ path, file: await openStorageFile(path) })),
	);
	const module = await loadFfmpeg();
	const staged = await Promise.all(
		outputs.map(async (path) => ({ path, file: await stageLocalFile(path) })),
	);
	let isWhole = false;
	try {
		const order: FfmpegOrder = {
			module,
			program: run.program ?? "ffmpeg",
			args: [...run.args],
			inputs: opened,
			outputs: staged.map(({ path, file }) => ({ path, handle: file.handle })),
		};
		const result = await runInWorker(order, run.onProgress, cancelled);
		isWhole = result.returnCode === 0;
		return result;
	} finally {
		for (const { file } of staged)
			await (isWhole ? file.commit() : file.discard());
	}
}

/** Of the paths among the arguments, those behind "-i" are read, the others written. */
function filesOf({ program, args, reads = [] }: FfmpegRun) {
	const inputs = new Set(reads);
	const outputs = new Set<string>();
	for (const [index, argument] of args.entries()) {
		if (!argument.startsWith(localBase)) continue;
		const isRead = program === "ffprobe" || args[index - 1] === "-i";
		(isRead ? inputs : outputs).add(argument);
	}
	return { inputs: [...inputs], outputs: [...outputs] };
}

function runInWorker(
	order: FfmpegOrder,
	onProgress: FfmpegRun["onProgress"],
	cancelled: AbortSignal,
): Promise<FfmpegResult> {
	const worker = new Worker(new URL("./ffmpegWorker.ts", import.meta.url), {
		type: "module",
		name: "ffmpeg",
	});
	const lines: string[] = [];
	return new Promise<FfmpegResult>((resolve, reject) => {
		const end = (returnCode: number) =>
			resolve({ returnCode, log: lines.join("\n") });
		if (cancelled.aborted) end(cancelledCode);
		cancelled.addEventListener("abort", () => end(cancelledCode));
		worker.onerror = ({ message }) =>
			reject(new Error(message || "FFmpeg could not be started."));
		worker.onmessage = ({ data }: MessageEvent<FfmpegNews>) => {
			if (data.kind === "log") lines.push(data.line);
			else if (data.kind === "progress") onProgress?.(data.fraction);
			else if (data.kind === "ended") end(data.returnCode);
			else reject(new Error(data.message));
		};
		worker.postMessage(order);
	}).finally(() => worker.terminate());
}
