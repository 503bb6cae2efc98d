/*
 * Measures a video with the active engine and brings the answer into the form that projects use.
 * FFmpeg takes over when there is no engine, when its probe fails, or when it finds no width.
 */
import type { MediaInfo } from "../../engine/protocol/mediaInfo.ts";
import { activeCompositorEngine } from "../native/compositorEngine.ts";
import {
	type VideoInfo,
	videoInfoFromProbe,
} from "../project/clips/videoInfo.ts";
import { ffprobeStreamInfo } from "./ffmpeg/ffprobeStreamInfo.ts";

/** Measures a video: by the media engine, and what that can't read by FFmpeg. */
export async function probeVideoMeta(path: string): Promise<VideoInfo> {
	const probed = await activeCompositorEngine()
		?.compositorProbe(path)
		.catch(() => undefined);
	return probed?.width ? videoInfoOfMedia(probed) : ffprobeStreamInfo(path);
}

/**
 * The number of frames is worked out, not counted: 2.5 seconds at 30 fps give 75.
 */
export function videoInfoOfMedia(media: MediaInfo): VideoInfo {
	return videoInfoFromProbe({
		realWidth: media.width,
		realHeight: media.height,
		videoType: media.hasAudio ? "videoWithAudio" : "videoWithoutAudio",
		fps: media.fps,
		frameCount: Math.round(media.duration * media.fps),
		durationSec: media.duration,
		rotationDegrees: media.rotation,
		codec: media.codec,
		container: media.container,
		bitDepth: media.bitDepth,
		isHDR: media.isHDR,
		isVFR: media.isVFR,
	});
}
