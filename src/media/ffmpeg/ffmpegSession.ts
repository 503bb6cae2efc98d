import wasmUrl from "@ffmpeg/core/wasm?url";
import { EngineWorker } from "../../../engine/worker/engineWorker.ts";
import { CloudOfflineError } from "../../backend/storage/cloudStorage.ts";
import { appFiles } from "../../native/appFiles.ts";
import { localBase } from "../../platform/files/localFiles.ts";
import type { FfmpegProgram } from "./ffmpegProgram.ts";

export interface FfmpegRun {
	/** "ffmpeg" unless given. */
	program?: "ffprobe";
	/** Each argument is one element, whatever characters it holds. */
	args: readonly string[];
	/** Files that the arguments name inside a filter or a list. */
	reads?: readonly string[];
	onProgress?: (fraction: number) => void;
	/** Ends it; what it has written so far vanishes. */
	signal?: AbortSignal;
	/** It goes on when the project is closed in which it works. */
	outlivesProject?: boolean;
}

interface FfmpegResult {
	returnCode: number;
	log: string;
}

/** The return code of a session that was cancelled. */
export const cancelledCode = -5;

let loading: Promise<WebAssembly.Module> | undefined;

/** The program has 32 MB: it is loaded when it is first needed, and kept. */
export function loadFfmpeg(): Promise<WebAssembly.Module> {
	loading ??= WebAssembly.compileStreaming(fetch(wasmUrl)).catch((error) => {
		loading = undefined;
		// What has arrived and can't be used is another kind of error.
		throw error instanceof TypeError ? new CloudOfflineError(error) : error;
	});
	return loading;
}

/** Whoever will soon need it spares the user that wait. */
export function prepareFfmpeg(): void {
	loadFfmpeg().catch(() => {});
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
	const cancel = () => session.abort();
	run.signal?.addEventListener("abort", cancel);
	if (run.signal?.aborted) cancel();
	const program = new EngineWorker<FfmpegProgram>(
		() =>
			new Worker(new URL("./main.ts", import.meta.url), {
				type: "module",
				name: "ffmpeg",
			}),
		appFiles,
	);
	const lines: string[] = [];
	const cancelled = new Promise<number>((resolve) =>
		session.signal.addEventListener("abort", () => resolve(cancelledCode)),
	);
	try {
		const order = {
			module: await loadFfmpeg(),
			program: run.program ?? ("ffmpeg" as const),
			args: [...run.args],
			...filesOf(run),
		};
		const ended = session.signal.aborted
			? cancelledCode
			: program.calls.run(
					order,
					(line) => void lines.push(line),
					(fraction) => run.onProgress?.(fraction),
				);
		const returnCode = await Promise.race([cancelled, ended]);
		return { returnCode, log: lines.join("\n") };
	} finally {
		run.signal?.removeEventListener("abort", cancel);
		running.delete(run);
		program.end();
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
