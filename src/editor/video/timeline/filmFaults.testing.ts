/*
 * Checks a whole film against rules that hold whatever edit came before, and answers with a
 * sentence for each one that is broken. Ids, the main track, the items of each track and the
 * captions are compared as plain times; then the film is turned into an engine project and frames
 * are planned from it, so that timeline and engine have to agree. Each check maps sentences to
 * whether they are true, and `those` keeps the true ones. The film is only read, and overlaps are
 * measured with `roundingSec` to spare.
 */
import { emptyEngineProject } from "../../../../engine/project/engineProject.ts";
import { planFrame } from "../../../../engine/render/plan/planFrame.ts";
import { areCaptions, captionSpan } from "../../../project/captions.ts";
import {
	type ProjectState,
	type TrackName,
	trackNames,
} from "../../../project/projectDocument.ts";
import {
	itemEndSec,
	roundingSec,
	type TimelineItem,
} from "../../../project/timelineItem.ts";
import { filmOf } from "../sync/filmOf.ts";
import type { ItemFiles } from "../sync/itemFiles.ts";
import { overlayHeardIn } from "./captions/overlayVoice.ts";
import { speakerOf } from "./captions/speakerOf.ts";
import { keyframeTolerance } from "./keyframes/keyframes.ts";
import { pictureSec } from "./times/clipDuration.ts";
import { usedSourceSeconds } from "./times/clipSpeed.ts";
import { mainTrackEnd } from "./tracks/mainTrack.ts";

/** What is wrong with a film, whatever was done to it; nothing when all of it holds. */
export function faultsOf(film: ProjectState): string[] {
	const items = trackNames.flatMap((track) => film[track]);
	const ids = new Set(items.map(({ clipId }) => clipId));
	return [
		...(ids.size < items.length ? ["an id is used twice"] : []),
		...faultsOfMainTrack(film),
		...trackNames.flatMap((track) =>
			film[track].flatMap((item) => faultsOfItem(film, track, item)),
		),
		...faultsOfCaptions(film),
		...faultsOfPicture(film),
	];
}

/** The names of those faults that are there. */
const those = (faults: Record<string, boolean>) =>
	Object.keys(faults).filter((fault) => faults[fault]);

function faultsOfMainTrack({ videoClips }: ProjectState): string[] {
	const [first] = videoClips;
	// Without clips `first` is undefined, which is not 0 either: an empty main track counts as a
	// fault.
	return [
		...those({ "the film does not start at 0": first?.startSec !== 0 }),
		...videoClips.flatMap((clip, at) => {
			const [next, third] = videoClips.slice(at + 1, at + 3);
			if (!next) return [];
			// Positive where the next clip begins before this one ends, negative where there is a
			// gap. A clip from 0 to 6 and a next one from 5 overlap by 1, which needs a transition
			// of about 1 s.
			const overlap = itemEndSec(clip) - next.startSec;
			const { clipId, transition } = clip;
			return those({
				[`a gap after ${clipId}`]: overlap < -roundingSec,
				[`an overlap after ${clipId}`]:
					overlap > (transition?.durationSec ?? 0) + roundingSec,
				[`three clips at once after ${clipId}`]:
					third !== undefined &&
					third.startSec < itemEndSec(clip) - roundingSec,
			});
		}),
	];
}

/**
 * Items on these tracks are not held to the length of any media.
 */
const tracksWithoutFirstPicture: readonly TrackName[] = [
	"textClips",
	"filterClips",
	"effectClips",
];

function faultsOfItem(
	film: ProjectState,
	track: TrackName,
	item: TimelineItem,
): string[] {
	const { clipId, keyframeTimes, trimStartSec, durationSec } = item;
	const sourceEnd = trimStartSec + usedSourceSeconds(item);
	// The last time can stand for all of them because their order is a check of its own below. No
	// keyframes count as 0.
	const last = keyframeTimes.at(-1) ?? 0;
	// Clips of the main track may overlap in a transition, so they are left to the check above.
	// Comparing ids keeps an item from meeting itself and names each overlapping pair from one
	// side only.
	const isSeenElsewhere = (other: TimelineItem) =>
		track !== "videoClips" &&
		other.clipId > clipId &&
		other.rowIndex === item.rowIndex &&
		other.startSec < itemEndSec(item) - roundingSec &&
		item.startSec < itemEndSec(other) - roundingSec;
	const beneath = film[track].find(isSeenElsewhere)?.clipId;
	// Sentences are built even where they do not apply: "lies over undefined" is a key too, but
	// its value is false and `those` drops it.
	return those({
		[`${clipId} is shorter than a picture`]:
			durationSec < pictureSec - roundingSec,
		[`${clipId} starts before the film`]: item.startSec < 0,
		[`${clipId} goes beyond its media`]:
			!tracksWithoutFirstPicture.includes(track) &&
			(trimStartSec < -roundingSec ||
				sourceEnd > item.contentDurationSec + roundingSec),
		[`${clipId} lies over ${beneath}`]: beneath !== undefined,
		[`${clipId} outlasts the film`]:
			(track === "filterClips" || track === "effectClips") &&
			itemEndSec(item) > mainTrackEnd(film) + roundingSec,
		[`${clipId} has keyframes out of order`]: keyframeTimes.some(
			(time, at) => at > 0 && time <= (keyframeTimes[at - 1] ?? 0),
		),
		[`${clipId} has keyframes past its end`]:
			last > durationSec + keyframeTolerance + roundingSec &&
			track !== "filterClips",
	});
}

/** Captions are read one after the other, while their clip speaks. */
function faultsOfCaptions(film: ProjectState): string[] {
	const all = film.textClips.filter(areCaptions);
	const seen = all.flatMap((item) =>
		item.captionCues.flatMap((caption) => {
			// A caption without a span becomes 0 to 0, and the test of `toSec` then leaves it out.
			const [fromSec, toSec] = captionSpan(item, caption) ?? [0, 0];
			// Undefined for captions that are not heard in an overlay, so those are all compared
			// with one another, across items too.
			const speaker = overlayHeardIn(item, film)?.clipId;
			return toSec ? { item, speaker, fromSec, toSec } : [];
		}),
	);
	return all.flatMap((item) => {
		const speaker = speakerOf(item, film);
		const own = seen.filter((caption) => caption.item === item);
		// Captions of different speakers may be there at once. Those of the same one may touch,
		// but not overlap by more than rounding.
		const isOverOther = own.some((caption) =>
			seen.some(
				(other) =>
					other !== caption &&
					other.speaker === caption.speaker &&
					other.fromSec < caption.toSec - roundingSec &&
					caption.fromSec < other.toSec - roundingSec,
			),
		);
		return those({
			[`captions of ${item.clipId} are drawn over others`]: isOverOther,
			[`${item.clipId} outlasts its clip`]:
				speaker !== undefined &&
				itemEndSec(item) > itemEndSec(speaker) + roundingSec,
		});
	});
}

/**
 * Stands in for real files, so that a film can be planned without any. The media path is the
 * clip's own id.
 */
const noFiles = {
	mediaPath: ({ clipId }: TimelineItem) => clipId,
	heardSound: () => ({ path: "sound", fromSec: 0 }),
	faceBlur: () => undefined,
	steadying: () => undefined,
	animationShader: () => "shader",
	effectShader: () => "shader",
	transitionShader: () => "shader",
	lottieJson: () => "{}",
	fontPath: () => "",
} as unknown as ItemFiles;

/** The engine finds a picture for each moment of the film. */
function faultsOfPicture(film: ProjectState): string[] {
	const project = { ...emptyEngineProject, ...filmOf(film, noFiles) };
	const end = mainTrackEnd(film);
	const clips = [...film.videoClips, ...film.videoOverlayClips];
	// Each clip is looked at where it begins and half a picture before its end, which is still
	// inside it.
	const moments = clips.flatMap((clip) => [
		clip.startSec,
		itemEndSec(clip) - pictureSec / 2,
	]);
	return moments.flatMap((timeSec) => {
		const { clips: seen, pictures } = planFrame(project, timeSec);
		const beyond = pictures.find(({ key, sourceSec }) => {
			// A picture whose key belongs to no clip gets the range 0 to 0, so nearly any source
			// time is beyond it.
			const clip = clips.find(({ clipId }) => clipId === key);
			const from = clip?.contentOffsetSec ?? 0;
			const to = from + (clip?.contentDurationSec ?? 0);
			return sourceSec < from - roundingSec || sourceSec > to + roundingSec;
		});
		// Overlays may go on after the main track, and an empty frame is no fault there.
		return those({
			[`nothing is seen at ${timeSec}`]: timeSec < end && !seen.length,
			[`${beyond?.key} has no picture for ${timeSec}`]: beyond !== undefined,
		});
	});
}
