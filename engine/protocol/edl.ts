/** Speed of a stretch of a clip, up to `sourceEndSec` seconds after its trim start. */
export interface SpeedSegment {
	sourceEndSec: number;
	speed: number;
}

/** One clip of the main video track, as the engine plays it. */
export interface EdlClip {
	clipId: string;
	/** Local path of the clip's media. */
	path: string;
	isImage?: true;
	trimStartSec: number;
	trimEndSec: number;
	/** Where the clip starts on the composed timeline. */
	offsetSec: number;
	speedFactor: number;
	speedSegments?: readonly SpeedSegment[];
	/** Percent; 100 leaves the sound as it is. */
	audioVolume: number;
}

interface EdlTransition {
	shaderSource: string;
	durationSec: number;
	fromClipIndex: number;
	toClipIndex: number;
	uniforms: Readonly<Record<string, unknown>>;
}

/** The main video track: clips play back to back, overlapping by their transitions. */
export interface Edl {
	clips: EdlClip[];
	transitions: EdlTransition[];
	/** Only when the project runs past the end of the main track. */
	totalDurationSec?: number;
}
