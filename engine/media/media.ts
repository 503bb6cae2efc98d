import type { MediaInfo } from "../protocol/mediaInfo.ts";

/**
 * One decoded picture. Whoever gets it closes it, soon: decoders stop while too
 * many of their pictures are held.
 */
export interface Picture {
	/** The pixels as stored; turn them by `rotation`, then mirror them if `flipped`. */
	readonly image: VideoFrame | ImageBitmap;
	readonly rotation: 0 | 90 | 180 | 270;
	readonly flipped: boolean;
	/** Size as shown: upright, in square pixels. */
	readonly width: number;
	readonly height: number;
	/** When the picture begins, in seconds of its source. */
	readonly timeSec: number;
	readonly durationSec: number;
	close(): void;
}

/**
 * Pictures of one file through one decoder. Asking for rising times decodes each
 * picture once and runs ahead, so this serves playback and export as well as seeks.
 */
export interface PictureReader {
	/**
	 * The picture shown at `sourceSec`: the first one before the start, the last one
	 * after the end. Undefined when a later call overtook this one.
	 */
	frameAt(sourceSec: number): Promise<Picture | undefined>;
	close(): void;
}

/** Decoded sound: one array of samples for each channel. */
export interface SoundBlock {
	timeSec: number;
	sampleRate: number;
	channels: Float32Array[];
}

/** An open media file; its bytes are read as they are needed. */
export interface Media {
	readonly info: MediaInfo;
	/** A reader of its own for each clip that shows the file. */
	pictures(): PictureReader;
	/**
	 * Sound in order from a source time; the first block may begin a little earlier.
	 * Gaps in the source are gaps between the blocks. Ends at once without sound.
	 */
	sound(fromSec: number): AsyncGenerator<SoundBlock, void, void>;
	close(): void;
}
