import type { EdlClip, SpeedSegment } from "../protocol/edl.ts";

/** How fast a clip or an overlay runs through its source. */
export interface Speed {
	speedFactor: number;
	/** A speed curve in steps; it replaces the factor. */
	speedSegments?: readonly SpeedSegment[];
}

/** Without a speed that makes sense, a clip plays as it was filmed. */
export const usableSpeed = (speed = 1) => (speed > 0 ? speed : 1);

/**
 * Source seconds past the trim start that are reached after `playedSec` seconds of
 * playback. A speed curve ends where its last segment ends.
 */
export function sourceOffsetAt(speed: Speed, playedSec: number): number {
	const segments = speed.speedSegments;
	if (!segments?.length) return playedSec * usableSpeed(speed.speedFactor);
	let start = 0;
	let playedAtStart = 0;
	for (const segment of segments) {
		const factor = usableSpeed(segment.speed);
		const playedAtEnd = playedAtStart + (segment.sourceEndSec - start) / factor;
		if (playedSec <= playedAtEnd)
			return start + (playedSec - playedAtStart) * factor;
		start = segment.sourceEndSec;
		playedAtStart = playedAtEnd;
	}
	return start;
}

/** Seconds that the first `sourceSec` source seconds past the trim start play for. */
export function playedSecondsOf(speed: Speed, sourceSec: number): number {
	const segments = speed.speedSegments;
	if (!segments?.length) return sourceSec / usableSpeed(speed.speedFactor);
	let start = 0;
	let played = 0;
	for (const segment of segments) {
		const factor = usableSpeed(segment.speed);
		if (sourceSec <= segment.sourceEndSec)
			return played + (sourceSec - start) / factor;
		played += (segment.sourceEndSec - start) / factor;
		start = segment.sourceEndSec;
	}
	return played;
}

/** How long a clip of the main track plays. */
export function clipDuration(clip: EdlClip): number {
	return playedSecondsOf(clip, clip.trimEndSec - clip.trimStartSec);
}
