import { sourceOffsetAt } from "../../../../../engine/render/timeMap.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import {
	itemEndSec,
	type TimelineItem,
} from "../../../../project/timelineItem.ts";
import { cutCaptions } from "../captions/followVoice.ts";
import { overlayHeardIn } from "../captions/overlayVoice.ts";
import { withFacesHiddenAsOn } from "../goesAlong/hiddenFaces.ts";
import { cutKeyframes } from "../keyframes/keyframes.ts";
import { pictureSec, setClipDuration } from "../times/clipDuration.ts";
import { sliceSpeedSegments, usedSpeedSegments } from "../times/clipSpeed.ts";
import { compactOverlayLanes } from "../tracks/lanes.ts";
import { videoClipAtTime, withMainTrack } from "../tracks/mainTrack.ts";
import { roundToPixel, type TimelineView } from "../tracks/snapping.ts";

/** What a cut at the playhead divides, and how many seconds from its start. */
interface Cut {
	clipId: string;
	cutSec: number;
}

/**
 * The cut at the playhead: through the selected sound or overlay, else through the clip
 * of the main track. None where nothing would be left of a piece.
 */
export function cutAtPlayhead(
	project: ProjectState,
	selectedClipId: string | undefined,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): Cut | undefined {
	const selected = selectedClipId && findItem(project, selectedClipId);
	const isCutItself =
		selected &&
		(selected.track === "audioClips" || selected.track === "videoOverlayClips");
	const item = isCutItself
		? selected.item
		: videoClipAtTime(project.videoClips, playheadSec);
	if (!item) return undefined;
	const cutSec = roundToPixel(playheadSec - item.startSec, pixelsPerSecond);
	const cuts = isCutItself
		? [{ item, cutSec }]
		: cutsOutsideTransitions(project.videoClips, item.startSec + cutSec);
	const cut = cuts.find(
		({ item: { durationSec }, cutSec }) =>
			cutSec >= pictureSec && cutSec <= durationSec - pictureSec,
	);
	return cut && { clipId: cut.item.clipId, cutSec: cut.cutSec };
}

/**
 * Where two clips pass into each other, a piece of one would be too short for that, and the film
 * longer: the cut goes to where only one of them is seen, to the nearer side first.
 */
function cutsOutsideTransitions(clips: readonly TimelineItem[], atSec: number) {
	const seen = clips.filter(
		(clip) => clip.startSec < atSec && atSec < itemEndSec(clip),
	);
	const cutAt = (item: TimelineItem | undefined, timeSec: number) =>
		item ? [{ item, cutSec: timeSec - item.startSec }] : [];
	const [first, second] = seen;
	if (!first || !second) return cutAt(first, atSec);
	const [fromSec, toSec] = [second.startSec, itemEndSec(first)];
	const cuts = [...cutAt(first, fromSec), ...cutAt(second, toSec)];
	return atSec - fromSec <= toSec - atSec ? cuts : cuts.reverse();
}

/** What the second piece has of its own: its id and its copy of the media. */
interface SecondPiece {
	clipId: string;
	/** Of a picture on the main track, or of a video over it. */
	mediaPath?: string;
}

/** Divides an item in two; everything that the cut does not touch stays on both pieces. */
export function splitItem(
	project: ProjectState,
	{ clipId, cutSec }: Cut,
	piece: SecondPiece,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index, item } = found;
	const overlay = track === "videoOverlayClips" ? item : undefined;
	const withCutWords = (changed: ProjectState) =>
		cutCaptions(
			changed,
			item.startSec + cutSec,
			(captions) => overlayHeardIn(captions, project) === overlay,
		);
	const [first, cutOff] = splitClip(item, piece.clipId, cutSec);
	const ownMedia = { activeVersion: 0, thumbnailVersion: 0 };
	if (track === "videoClips") {
		const second = { ...cutOff, ...ownMedia };
		if (item.isImage && piece.mediaPath)
			second.imageSourcePath = piece.mediaPath;
		const clips = project.videoClips.toSpliced(index, 1, first, second);
		return withCutWords(withMainTrack(project, clips));
	}
	if (track !== "videoOverlayClips")
		return {
			...project,
			[track]: project[track].toSpliced(index, 1, first, cutOff),
		};
	const second = {
		...cutOff,
		...ownMedia,
		overlayId: piece.clipId,
		mediaOverlayPath: piece.mediaPath ?? item.mediaOverlayPath,
	};
	return withCutWords({
		...project,
		videoOverlayClips: compactOverlayLanes([
			...project.videoOverlayClips.with(index, first),
			second,
		]),
	});
}

/** The two pieces of an item, cut some seconds from its start. */
export function splitClip(
	item: TimelineItem,
	newId: string,
	cutSec: number,
): [first: TimelineItem, second: TimelineItem] {
	if (!(cutSec > 0 && cutSec < item.durationSec))
		throw new RangeError(
			`splitClip: posInClip (${decimal(cutSec)}) must be in (0, ${decimal(item.durationSec)}).`,
		);
	const segments = usedSpeedSegments(item);
	const offset = sourceOffsetAt(item, cutSec);
	const restSec = item.durationSec - cutSec;
	const [firstKeyframes, secondKeyframes] = cutKeyframes(item, cutSec);
	const [firstAnimations, secondAnimations] = cutAnimations(item, cutSec);
	const pieces: [TimelineItem, TimelineItem] = [
		{
			...setClipDuration(item, cutSec),
			speedSegments: sliceSpeedSegments(segments, 0, offset),
			transition: undefined,
			audioFadeOutSec: 0,
			...firstAnimations,
			...firstKeyframes,
		},
		{
			...setClipDuration(item, restSec),
			clipId: newId,
			startSec: item.startSec + cutSec,
			trimStartSec: item.trimStartSec + offset,
			speedSegments: sliceSpeedSegments(
				segments,
				offset,
				segments.at(-1)?.sourceEndSec ?? 0,
			),
			audioFadeInSec: 0,
			...secondAnimations,
			...secondKeyframes,
		},
	];
	return [
		withFacesHiddenAsOn(item, pieces[0]),
		withFacesHiddenAsOn(item, pieces[1]),
	];
}

/** A number as messages show it: whole ones with ".0". */
const decimal = (value: number) =>
	Number.isInteger(value) ? value.toFixed(1) : String(value);

type Animations = Partial<TimelineItem>;

/** The start animation stays in front, the end animation behind, a combined one on both. */
function cutAnimations(
	item: TimelineItem,
	cutSec: number,
): [Animations, Animations] {
	const restSec = item.durationSec - cutSec;
	const start = Math.min(item.animationStartDurationSec, cutSec / 2);
	const end = Math.min(item.animationEndDurationSec, restSec / 2);
	const combo = (fromSec: number, lengthSec: number): Animations => {
		const inside = (time: number) =>
			Math.min(Math.max(time - fromSec, 0), lengthSec);
		const comboStart = inside(item.animationComboStartSec);
		const comboEnd = inside(item.animationComboEndSec);
		const isShown = comboStart < comboEnd;
		return {
			animationComboFilePath: isShown ? item.animationComboFilePath : undefined,
			animationComboStartSec: isShown ? comboStart : 0,
			animationComboEndSec: isShown ? comboEnd : 0,
		};
	};
	return [
		{
			...combo(0, cutSec),
			animationStartFilePath:
				start > 0 ? item.animationStartFilePath : undefined,
			animationStartDurationSec: start,
			animationEndFilePath: undefined,
			animationEndDurationSec: 0,
		},
		{
			...combo(cutSec, restSec),
			animationStartFilePath: undefined,
			animationStartDurationSec: 0,
			animationEndFilePath: end > 0 ? item.animationEndFilePath : undefined,
			animationEndDurationSec: end,
		},
	];
}
