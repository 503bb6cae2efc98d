import { execFile } from "node:child_process";
import { promisify } from "node:util";
import { FfmpegError } from "./runFfmpeg.ts";

export interface Pictures {
	/** Pictures a second as a fraction: 29.97 are 30000/1001. */
	rate: readonly [pictures: number, seconds: number];
	/** When each is shown, in order, from the film's start on. */
	times: readonly number[];
	startSec: number;
	/** When the last one ends. */
	endSec: number;
}

/** Looks up when a film shows its pictures, without decoding them. */
export async function measurePictures(
	input: string,
	signal: AbortSignal,
): Promise<Pictures> {
	const shown = "packet=pts_time,flags:stream=avg_frame_rate:format=start_time";
	const { stdout } = await promisify(execFile)(
		"ffprobe",
		[
			...["-v", "error", "-select_streams", "v:0", "-of", "json"],
			...["-show_entries", shown, input],
		],
		{ signal, maxBuffer: 256 * 2 ** 20 },
	).catch((error) => {
		// Without the program it is not the film's fault.
		throw signal.aborted || error.code === "ENOENT"
			? error
			: new FfmpegError(error.stderr);
	});
	const { packets, streams, format } = JSON.parse(stdout);
	const began = Number(format.start_time) || 0;
	const times = (packets as { pts_time?: string; flags: string }[])
		// Some are only there to decode others.
		.filter(({ flags }) => !flags.includes("D"))
		.map(({ pts_time }) => Number(pts_time) - began)
		.filter(Number.isFinite)
		.sort((a, b) => a - b);
	const [pictures = 0, seconds = 1] = String(streams[0]?.avg_frame_rate)
		.split("/")
		.map(Number);
	if (!(pictures > 0) || times.length < 2)
		throw new FfmpegError("There is no video in it");
	const last = times.at(-1) as number;
	const [startSec = 0] = times;
	return {
		rate: [pictures, seconds],
		times,
		startSec,
		endSec: last + seconds / pictures,
	};
}
