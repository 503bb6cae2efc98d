import { localBase } from "../../platform/files/localFiles.ts";
import { logWarning } from "../../platform/log/appLog.ts";
import { OrderedTaskQueue } from "../../platform/orderedTaskQueue.ts";
import {
	cancelFfmpegSessions,
	cancelledCode,
	type FfmpegRun,
	runFfmpegSession,
} from "./ffmpegSession.ts";

const commandPrefix = [
	"-hide_banner",
	"-loglevel",
	"error",
	"-y",
	"-hwaccel",
	"auto",
];

export interface FfmpegCommandOptions
	extends Pick<
		FfmpegRun,
		"reads" | "onProgress" | "signal" | "outlivesProject"
	> {
	/** Runs beside the queued commands instead of after them. */
	runImmediately?: boolean;
}

/** Runs the app's FFmpeg commands, one after the other unless they ask for more. */
export class FfmpegService {
	private readonly queue = new OrderedTaskQueue();
	/** Projects that are closed: nothing may write into them any more. */
	private readonly closed = new Set<string>();

	/** Whether the command ended well. Commands of closed projects are refused. */
	async runFfmpegCommand(
		args: readonly string[],
		{ runImmediately = false, ...options }: FfmpegCommandOptions = {},
	): Promise<boolean> {
		const run = { args: [...commandPrefix, ...args], ...options };
		const step = () => this.run(run);
		return runImmediately ? step() : this.queue.enqueueSerialTask(step);
	}

	/** Resolves when no queued command is left. */
	waitFfmpegQueueIdle(): Promise<void> {
		return this.queue.waitQueueIdle();
	}

	/**
	 * Ends the commands that work in a project's folder and refuses further ones, also
	 * those that wait in the queue. Other commands go on.
	 */
	stopFfmpegService(projectFolder: string): void {
		const folder = absolute(projectFolder);
		this.closed.add(folder);
		cancelFfmpegSessions((run) => worksFor(run, folder));
	}

	/** The project is open again. */
	resumeFfmpegService(projectFolder: string): void {
		this.closed.delete(absolute(projectFolder));
	}

	private async run(run: FfmpegRun): Promise<boolean> {
		if ([...this.closed].some((folder) => worksFor(run, folder))) return false;
		const { returnCode, log } = await runFfmpegSession(run);
		if (returnCode === 0) return true;
		const command = `ffmpeg ${run.args.join(" ")}`;
		logWarning(
			returnCode === cancelledCode
				? `ffmpeg operation canceled: ${command}`
				: `ffmpegCommand failure for: ${command} with exit code ${returnCode}`,
			log || undefined,
		);
		return false;
	}
}

export const ffmpegService = new FfmpegService();

const absolute = (folder: string) =>
	folder.startsWith(localBase) ? folder : localBase + folder;

/** Whether it has no sense once the project is closed. */
function worksFor(
	{ program, args, reads = [], outlivesProject }: FfmpegRun,
	folder: string,
): boolean {
	if (program === "ffprobe" || outlivesProject) return false;
	return [...args, ...reads].some((path) => path.startsWith(folder));
}
