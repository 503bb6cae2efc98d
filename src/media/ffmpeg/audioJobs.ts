import { storageFileExists } from "../../backend/storage/storageFiles.ts";
import { logInfo, logWarning } from "../../platform/log/appLog.ts";
import {
	type FfmpegCommandOptions,
	type FfmpegService,
	ffmpegService,
} from "./ffmpegService.ts";

/** What a command that makes one file out of another is asked for. */
interface AudioJob extends FfmpegCommandOptions {
	input: string;
	output: string;
}

const codecs: Record<string, string> = {
	".mp3": "libmp3lame",
	".aac": "aac",
	".m4a": "aac",
};

/** Takes the sound out of a video, or converts a sound, as the output's name asks for. */
export function extractAudio(
	{ input, output, ...options }: AudioJob,
	service: FfmpegService = ffmpegService,
): Promise<boolean> {
	const extension = output.slice(output.lastIndexOf("."));
	const codec = codecs[extension];
	if (!codec)
		logWarning(
			`FFmpeg extractAudio: unknown extension '${extension}', defaulting to MP3`,
		);
	return run(
		"Audio extracted",
		input,
		[
			...["-i", input, "-vn", "-acodec", codec ?? "libmp3lame"],
			...["-ab", "128k", "-ar", "44100", "-y", output],
		],
		{ runImmediately: true, ...options },
		service,
	);
}

/**
 * A part of a sound as a file of its own, with none of the notes in it. Of the part, only what
 * `heard` names can be heard, from one second to another.
 */
export function cutSound(
	{
		input,
		output,
		fromSec,
		durationSec,
		heard,
		...options
	}: AudioJob & {
		fromSec: number;
		durationSec: number;
		heard: readonly (readonly [fromSec: number, toSec: number])[];
	},
	service: FfmpegService = ffmpegService,
): Promise<boolean> {
	const isHeard = heard
		.map(([from, to]) => `between(t,${from.toFixed(3)},${to.toFixed(3)})`)
		.join("+");
	return run(
		"Audio cut",
		input,
		[
			...["-ss", fromSec.toFixed(3), "-t", durationSec.toFixed(3)],
			...["-i", input, "-vn", "-map_metadata", "-1"],
			...["-af", `volume=0:enable='not(${isHeard})'`],
			...["-c:a", "aac", "-b:a", "160k", "-y", output],
		],
		{ runImmediately: true, ...options },
		service,
	);
}

/** Lays a chain of filters over a sound; its input may be a part, by `before`. */
export function applyAudioFilter(
	{
		input,
		output,
		filters,
		before = [],
		...options
	}: AudioJob & { filters: string; before?: readonly string[] },
	service: FfmpegService = ffmpegService,
): Promise<boolean> {
	return run(
		"Audio filter applied",
		input,
		[
			...[...before, "-i", input, "-vn", "-af", filters],
			...["-c:a", "pcm_s16le", "-y", output],
		],
		options,
		service,
	);
}

async function run(
	done: string,
	input: string,
	args: readonly string[],
	options: FfmpegCommandOptions,
	service: FfmpegService,
): Promise<boolean> {
	if (!(await storageFileExists(input))) {
		logWarning(`FFmpeg: input file does not exist => ${input}`);
		return false;
	}
	const began = performance.now();
	const isDone = await service.runFfmpegCommand(args, options);
	const seconds = Math.floor((performance.now() - began) / 1000);
	if (isDone) logInfo(`${done} in ${seconds}s`);
	return isDone;
}
