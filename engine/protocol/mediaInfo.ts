/** What is known of a media file once its headers are read. */
export interface MediaInfo {
	kind: "video" | "image" | "audio";
	/** Size as shown: turned upright, in square pixels; 0 for sound. */
	width: number;
	height: number;
	/** Frames per second; 0 for pictures and sound. */
	fps: number;
	/** Seconds; 0 for a still picture. */
	duration: number;
	hasAudio: boolean;
	/** A film whose sound this device can't play: it shows its pictures only. */
	isSoundForeign?: boolean;
	/** Degrees clockwise by which the stored frames are turned to stand upright. */
	rotation: 0 | 90 | 180 | 270;
	codec: string;
	container: string;
	bitDepth: number;
	isHDR: boolean;
	isVFR: boolean;
}
