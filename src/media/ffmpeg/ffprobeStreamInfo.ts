/*
 * Measures media files with ffprobe and turns its answer into the app's video record. A path goes
 * through a session whose log holds JSON; the parsed streams are then reduced to size, rate, frame
 * count, duration and rotation. Size, rate, count and duration are -1 when they can't be told, and
 * `ffprobeStreamInfo` throws if the record is incomplete.
 */
import { localBase } from "../../platform/files/localFiles.ts";
import { logError, logWarning } from "../../platform/log/appLog.ts";
import {
	type VideoInfo,
	videoInfoFromProbe,
	videoInfoIsComplete,
} from "../../project/clips/videoInfo.ts";
import { FFmpegException } from "./ffmpegException.ts";
import { runFfmpegSession } from "./ffmpegSession.ts";

/** What ffprobe tells of a stream; numbers come as texts or as numbers. */
interface ProbedStream {
	codec_type?: string;
	codec_name?: string;
	pix_fmt?: string;
	width?: number;
	height?: number;
	duration?: string | number;
	nb_frames?: string | number;
	r_frame_rate?: string;
	side_data_list?: { rotation?: string | number }[];
}

/**
 * The parsed JSON gets this type unchecked, so every field is optional and readers must expect
 * gaps.
 */
interface MediaInformation {
	format?: { duration?: string };
	streams?: ProbedStream[];
}

/** FFmpeg's description of a file; undefined when it can't read it. */
export async function ffprobeMediaInformation(
	path: string,
): Promise<MediaInformation | undefined> {
	const file = path.startsWith(localBase) ? path : localBase + path;
	const show = ["-show_format", "-show_streams", "-show_chapters"];
	// ffprobe prints its answer through the logger, so the log is the result. A program that can't
	// be loaded rejects here instead of giving undefined.
	const { log } = await runFfmpegSession({
		program: "ffprobe",
		args: ["-v", "quiet", "-print_format", "json", ...show, file],
	});
	// Cuts away whatever surrounds the JSON. Without braces this is `slice(-1, 0)`, an empty text.
	const json = log.slice(log.indexOf("{"), log.lastIndexOf("}") + 1);
	if (!json) return undefined;
	try {
		return JSON.parse(json);
	} catch (error) {
		logError("Can't parse the media information", error);
		return undefined;
	}
}

/** Measures a video with FFmpeg; fails when it lacks what editing needs. */
export async function ffprobeStreamInfo(path: string): Promise<VideoInfo> {
	const media = await ffprobeMediaInformation(path);
	if (!media) logWarning("Media information is null");
	// A file without an answer counts as one without streams, so it ends in the exception below.
	const info = videoInfoOfStreams(media?.streams ?? []);
	if (videoInfoIsComplete(info)) return info;
	throw new FFmpegException("Invalid video properties", "getMediaInfo");
}

export function videoInfoOfStreams(
	streams: readonly ProbedStream[],
): VideoInfo {
	// The first stream with a width is taken as the video, whatever its `codec_type` says.
	const video = streams.find((stream) => stream.width !== undefined);
	if (!video) logWarning("Video stream is null");
	const durationSec = numberOr(video?.duration, -1);
	const fps = parseFrameRate(video?.r_frame_rate);
	// Where ffprobe gives no count, duration times rate stands in: 10 seconds at 30 frames make
	// 300. If either is unknown, it stays -1.
	const counted = numberOr(video?.nb_frames, -1);
	const rotation = video?.side_data_list?.find(
		(entry) => entry.rotation !== undefined,
	)?.rotation;
	const turned = Math.round(numberOr(rotation, 0)) % 360;
	// The remainder keeps its sign in JavaScript: -90 stays -90 and becomes 270 here.
	const rotationDegrees = turned < 0 ? turned + 360 : turned;
	const width = video?.width ?? -1;
	const height = video?.height ?? -1;
	// The stream's size is that of the unturned picture, so a quarter turn swaps width and height.
	const isOnItsSide = rotationDegrees === 90 || rotationDegrees === 270;
	return videoInfoFromProbe({
		realWidth: isOnItsSide ? height : width,
		realHeight: isOnItsSide ? width : height,
		videoType: streams.some((stream) => stream.codec_type === "audio")
			? "videoWithAudio"
			: "videoWithoutAudio",
		fps,
		frameCount:
			counted < 1 && durationSec > 0 && fps > 0
				? Math.round(durationSec * fps)
				: counted,
		durationSec,
		rotationDegrees,
	});
}

function numberOr(value: string | number | undefined, other: number): number {
	// Texts that are no number, such as "N/A", give NaN and so the fallback.
	const number = value === undefined ? Number.NaN : Number(value);
	return Number.isFinite(number) ? number : other;
}

/** "30000/1001" is 29.97 frames a second; -1 when it can't be told. */
function parseFrameRate(text = ""): number {
	const [above, below] = text.split("/").map(Number);
	// "30/0" gives Infinity and a text without a slash NaN; both end as -1.
	const rate = (above ?? Number.NaN) / (below ?? Number.NaN);
	return Number.isFinite(rate) ? rate : -1;
}
