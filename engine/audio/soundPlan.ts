import { valueAt } from "../keyframes/evaluateKeyframes.ts";
import type { Edl } from "../protocol/edl.ts";
import type {
	AudioTrack,
	StackTrack,
	VideoOverlayTrack,
} from "../protocol/stack.ts";
import { clipDuration, type Speed } from "../render/timeMap.ts";

/** What the mixer needs to know of a project. */
export interface SoundProject {
	edl: Edl;
	/** Where all sound ends, whatever goes on longer. */
	durationSec: number;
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

/** Where a sound is cut it fades for this long, against clicks. */
const joinSec = 0.005;
/** So long a song dies away that the end of the film would cut off. */
const songEndSec = 1.5;
/** Times that lie closer together are the same place on the timeline. */
const sameSec = 0.0005;

/** Everything that can be heard in the project, silent items left out. */
export function planSound({
	edl,
	durationSec,
	tracks,
}: SoundProject): SoundItem[] {
	const sounds = tracks
		.filter((track) => track.type === "audio")
		.filter((track) => track.audioFilePath && isAudible(track));
	const goesOn = ({ endSec }: AudioTrack) =>
		sounds.some(({ startSec }) => Math.abs(startSec - endSec) < sameSec);
	return [
		...clipSounds(edl),
		...sounds.map((track) =>
			trackSound(
				endingGently(track, durationSec),
				goesOn(track),
				overlayOf(track, tracks),
			),
		),
	].map((item) => endWith(durationSec, item));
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
		const fadeInSec = incoming?.durationSec ?? joinSec;
		const fadeOutSec = outgoing?.durationSec ?? joinSec;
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

/** A song of our own that nobody has faded. Whoever speaks until the end is heard until then. */
function endingGently(track: AudioTrack, filmEndSec: number): AudioTrack {
	const isSong = track.audioFilePath.includes("assets/music/");
	const isCut = track.endSec > filmEndSec - 0.1;
	if (!isSong || !isCut || track.audioFadeOutSec > 0) return track;
	const lengthSec = track.endSec - track.startSec;
	return { ...track, audioFadeOutSec: Math.min(songEndSec, lengthSec / 4) };
}

function trackSound(
	track: AudioTrack,
	/** Another sound begins where it ends: both are heard while they fade. */
	goesOn: boolean,
	overlay?: VideoOverlayTrack,
): SoundItem {
	const sourceStartSec =
		overlay?.overlayTrimStartSec ?? track.contentOffsetSec + track.trimStartSec;
	// The first blow of a drum is no cut.
	const isWholeHere = !overlay && sourceStartSec < sameSec;
	const endSec = track.endSec + (goesOn ? joinSec : 0);
	const lengthSec = endSec - track.startSec;
	// A sound that is shorter than its fade is heard all the same.
	const fitted = (fadeSec: number) => Math.min(fadeSec, lengthSec);
	const fadeInSec = Math.max(
		fitted(track.audioFadeInSec),
		isWholeHere ? 0 : joinSec,
	);
	const fadeOutSec = Math.max(fitted(track.audioFadeOutSec), joinSec);
	return {
		id: track.trackId,
		path: track.audioFilePath,
		startSec: track.startSec,
		endSec,
		sourceStartSec,
		speed: {
			speedFactor: overlay?.speedFactor ?? 1,
			speedSegments: track.speedSegments,
		},
		gainAt: (sec) =>
			((valueAt(track.keyframes?.audioVolume, sec) ?? track.audioVolume) /
				100) *
			fades(sec, lengthSec, fadeInSec, fadeOutSec),
	};
}

/** Most films are saved a few milliseconds shorter or longer: to whole pictures. */
function endWith(filmEndSec: number, item: SoundItem): SoundItem {
	const lastsSec = filmEndSec - item.startSec;
	if (item.endSec < filmEndSec) return item;
	return {
		...item,
		endSec: filmEndSec,
		gainAt: (sec) => item.gainAt(sec) * fades(sec, lastsSec, 0, joinSec),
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
