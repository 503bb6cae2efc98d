import type { AudioSample } from "mediabunny";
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
	close(): void;
}

/**
 * Pictures of one file through one decoder. Asking for rising times decodes each
 * picture once and runs ahead, so this serves playback and export as well as seeks.
 */
export interface PictureReader {
	/**
	 * The picture shown at `sourceSec`: the first one before the start, the last one
	 * after the end. Calls are answered in order. Once `isOvertaken`, it may be an
	 * earlier picture that is at hand: something newer is wanted soon.
	 */
	frameAt(sourceSec: number, isOvertaken?: () => boolean): Promise<Picture>;
	close(): void;
}

/** An open media file; its bytes are read as they are needed. */
export interface Media {
	readonly info: MediaInfo;
	/** A reader of its own for each clip that shows the file; undefined for sound. */
	pictures(): PictureReader | undefined;
	/**
	 * Decoded sound in order; the first sample may begin a little before `fromSec`.
	 * Whoever gets the samples closes them. Ends at once when the file has no sound.
	 */
	sound(fromSec: number): AsyncGenerator<AudioSample, void, unknown>;
	/**
	 * The first time from `sourceSec` on at which decoding can begin without the pictures
	 * before it. Undefined when there is none.
	 */
	nextKeyTime(sourceSec: number): Promise<number | undefined>;
	/** When the pictures of a video begin that are seen from one time up to another. */
	pictureTimes?(fromSec: number, toSec: number): Promise<Float64Array>;
	close(): void;
}
