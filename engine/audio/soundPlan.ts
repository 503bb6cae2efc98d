import { valueAt } from "../keyframes/evaluateKeyframes.ts";
import type { Edl } from "../protocol/edl.ts";
import type {
	AudioTrack,
	StackTrack,
	VideoOverlayTrack,
} from "../protocol/stack.ts";
import { clipDuration, type Speed, sourceOffsetAt } from "../render/timeMap.ts";

/** What the mixer needs to know of a project. */
export interface SoundProject {
	edl: Edl;
	tracks: readonly StackTrack[];
}

/** One sound on the timeline. */
export interface SoundItem {
	id: string;
	path: string;
	startSec: number;
	endSec: number;
	/** Source time of its first sample. */
	sourceStartSec: number;
	speed: Speed;
	/** How loud it is at a time since its start; 1 leaves it as recorded. */
	gainAt(sec: number): number;
}

/** Where one clip ends and the next begins they fade for this long, against clicks. */
const joinSec = 0.005;

/** Everything that can be heard in the project, silent items left out. */
export function planSound({ edl, tracks }: SoundProject): SoundItem[] {
	return [
		...clipSounds(edl),
		...tracks
			.filter((track) => track.type === "audio")
			.filter((track) => track.audioFilePath && isAudible(track))
			.map((track) => trackSound(track, overlayOf(track, tracks))),
	];
}

function clipSounds(edl: Edl): SoundItem[] {
	return edl.clips.flatMap((clip, index) => {
		if (clip.isImage || clip.audioVolume <= 0) return [];
		const incoming = edl.transitions.find((t) => t.toClipIndex === index);
		const outgoing = edl.transitions.find((t) => t.fromClipIndex === index);
		const isLast = index === edl.clips.length - 1;
		// Without a transition the clip sounds on a little, while the next one fades in.
		const playedSec = clipDuration(clip);
		const lengthSec = playedSec + (isLast || outgoing ? 0 : joinSec);
		const fadeInSec = incoming?.durationSec ?? (index > 0 ? joinSec : 0);
		const fadeOutSec = outgoing?.durationSec ?? (isLast ? 0 : joinSec);
		const volume = clip.audioVolume / 100;
		return {
			id: clip.clipId,
			path: clip.path,
			startSec: clip.offsetSec,
			endSec: clip.offsetSec + lengthSec,
			sourceStartSec: clip.trimStartSec,
			speed: clip,
			gainAt: (sec) => volume * fades(sec, lengthSec, fadeInSec, fadeOutSec),
		};
	});
}

function trackSound(track: AudioTrack, overlay?: VideoOverlayTrack): SoundItem {
	const lengthSec = track.endSec - track.startSec;
	return {
		id: track.trackId,
		path: track.audioFilePath,
		startSec: track.startSec,
		endSec: track.endSec,
		sourceStartSec:
			overlay?.overlayTrimStartSec ??
			track.contentOffsetSec + track.trimStartSec,
		speed: {
			speedFactor: overlay?.speedFactor ?? 1,
			speedSegments: track.speedSegments,
		},
		gainAt: (sec) =>
			((valueAt(track.keyframes?.audioVolume, sec) ?? track.audioVolume) /
				100) *
			fades(sec, lengthSec, track.audioFadeInSec, track.audioFadeOutSec),
	};
}

function isAudible(track: AudioTrack): boolean {
	return track.audioVolume > 0 || !!track.keyframes?.audioVolume?.length;
}

/** The picture that a video overlay's sound belongs to. */
function overlayOf(
	track: AudioTrack,
	tracks: readonly StackTrack[],
): VideoOverlayTrack | undefined {
	return tracks
		.filter((other) => other.type === "video_overlay")
		.find((other) => `${other.trackId}_audio` === track.trackId);
}

function fades(
	sec: number,
	lengthSec: number,
	inSec: number,
	outSec: number,
): number {
	const rise = inSec > 0 ? sec / inSec : 1;
	const fall = outSec > 0 ? (lengthSec - sec) / outSec : 1;
	return Math.max(0, Math.min(1, rise, fall));
}

/** Whether the source is heard as recorded: neither faster nor slower anywhere. */
export function playsAsRecorded({ speedFactor, speedSegments }: Speed) {
	if (speedSegments?.length)
		return speedSegments.every(({ speed }) => speed === 1 || speed <= 0);
	return speedFactor === 1 || speedFactor <= 0;
}

/** The source frame that belongs to a frame since the item's start. */
export function sourceFrameAt(
	item: SoundItem,
	frame: number,
	rate: number,
): number {
	return (
		(item.sourceStartSec + sourceOffsetAt(item.speed, frame / rate)) * rate
	);
}
