import { localBase } from "../../platform/files/localFiles.ts";
import { ffmpegService } from "./ffmpegService.ts";
import { ffprobeMediaInformation } from "./ffprobeStreamInfo.ts";

interface ConvertOptions {
	signal: AbortSignal;
	/** From 0 to 1. */
	onProgress: (progress: number) => void;
	/** Only the sound doesn't play here. */
	keepsPictures?: boolean;
}

/** Larger pictures would take many times as long as the film lasts. */
const mostPixels = 1920 * 1080;

/** The width that keeps the shape within those pixels; heights follow, both even. */
const fitted = `scale=trunc(iw*min(1\\,sqrt(${mostPixels}/(iw*ih)))/2)*2:-2`;

/** Television has two moments in each picture; only such pictures are changed. */
const combed = "yadif=deint=interlaced";

const encoded =
	`-vf|${combed},${fitted}|-c:v|libx264|-preset|ultrafast|-crf|20|-pix_fmt|yuv420p`.split(
		"|",
	);

/**
 * Makes an MP4 that every browser plays from a video that only FFmpeg reads. False when it
 * can't read it either, or was stopped.
 */
export async function convertVideo(
	from: string,
	to: string,
	{ signal, onProgress, keepsPictures = false }: ConvertOptions,
): Promise<boolean> {
	const media = await ffprobeMediaInformation(from);
	const video = media?.streams?.find(
		({ codec_type }) => codec_type === "video",
	);
	if (!video || signal.aborted) return false;
	// Such a video only lies in the wrong kind of file.
	const isPlayable =
		keepsPictures ||
		(video.codec_name === "h264" && video.pix_fmt === "yuv420p");
	const convert = (picture: readonly string[]) =>
		ffmpegService.runFfmpegCommand(
			[
				...["-fflags", "+genpts", "-i", localBase + from],
				...["-map", "0:v:0", "-map", "0:a:0?", ...picture],
				...["-c:a", "aac", "-b:a", "192k", "-ac", "2"],
				...["-movflags", "+faststart", "-f", "mp4", localBase + to],
			],
			{
				runImmediately: true,
				signal,
				onProgress,
				// Whoever picked it finds it in the film when they come back.
				outlivesProject: true,
			},
		);
	if (isPlayable && (await convert(["-c:v", "copy"]))) return true;
	return !keepsPictures && !signal.aborted && convert(encoded);
}
