import { evenSide } from "../protocol/evenSide.ts";

/** How a project is saved; zeros leave the choice to the engine. */
export interface EncodingSettings {
	outputPath: string;
	width: number;
	height: number;
	fps: number;
	/** Bits per second. */
	bitrate: number;
	/** Bits per second. */
	audioBitrate: number;
	muted: boolean;
	/** An earlier try stood still: only one thread works, without an encoding chip. */
	isCareful?: boolean;
}

/** The pictures of the saved file; both sides are even, as its codec asks. */
export interface VideoFormat {
	width: number;
	height: number;
	fps: number;
	bitrate: number;
	frames: number;
	isCareful?: boolean;
}

export function videoFormat(
	{ width, height, fps, bitrate, isCareful }: EncodingSettings,
	project: {
		canvas: { width: number; height: number };
		durationSec: number;
	},
): VideoFormat {
	const size = {
		width: evenSide(width || project.canvas.width, Math.floor),
		height: evenSide(height || project.canvas.height, Math.floor),
	};
	return {
		...size,
		fps,
		bitrate: bitrate || Math.round(size.width * size.height * fps * 0.18),
		frames: Math.max(1, Math.round(project.durationSec * fps)),
		isCareful,
	};
}
