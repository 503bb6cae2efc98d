/*
 * Changes how fast an item of the main track or of the video overlays plays. Both entry points
 * describe the new speed as a function over an item and pass it to one shared routine, which finds
 * the item, takes speeds and duration from the result and puts the item back on its track. A
 * request that can't be carried out gives back the same project object.
 */
import { usableSpeed } from "../../../../../engine/render/timeMap.ts";
import {
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import type { TimelineItem } from "../../../../project/timelineItem.ts";
import { atSameMoments } from "../goesAlong/fixedToMedia.ts";
import { followMainTrack } from "../goesAlong/followMainTrack.ts";
import { pictureSec, setClipDuration } from "../times/clipDuration.ts";
import { applySpeedRamp, changeSourceSpeed } from "../times/clipSpeed.ts";
import { withoutOverlaps } from "../tracks/lanes.ts";
import { withMainTrack } from "../tracks/mainTrack.ts";

/** Plays a part of a clip or video overlay, given by fractions, faster or slower. */
export function applyMotionToClip(
	project: ProjectState,
	clipId: string,
	speed: number,
	endFraction = 1,
	startFraction = 0,
): ProjectState {
	// The factor multiplies what is there: a part at speed 2 that gets a usable 1.5 ends at 3.
	const change = (before: number) => before * usableSpeed(speed);
	return changeSpeed(project, clipId, (item) =>
		applySpeedRamp(item, change, endFraction, startFraction),
	);
}

/**
 * Plays what lies between two source times at one speed, whatever it was before. The times
 * count from the item's first moment.
 */
export function setClipSpeed(
	project: ProjectState,
	clipId: string,
	speed: number,
	source: readonly [fromSec: number, toSec: number],
): ProjectState {
	// Ignores the old speed, so that the same call twice gives the same speed.
	return changeSpeed(project, clipId, (item) =>
		changeSourceSpeed(item, () => speed, source),
	);
}

function changeSpeed(
	project: ProjectState,
	clipId: string,
	rampOf: (item: TimelineItem) => ReturnType<typeof applySpeedRamp>,
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index, item } = found;
	const ramp = rampOf(item);
	// Checked before anything is rebuilt, so a clip can't shrink below `pictureSec`.
	if (ramp.durationSec < pictureSec) return project;
	// The ramp is spread last: its own fields win over those that `setClipDuration` returns.
	const faster = { ...setClipDuration(item, ramp.durationSec), ...ramp };
	const items = project[track].with(index, atSameMoments(item, faster));
	if (track === "videoClips")
		return followMainTrack(project, withMainTrack(project, items), clipId);
	if (track !== "videoOverlayClips") return project;
	const videoOverlayClips = withoutOverlaps(project[track], items);
	return { ...project, videoOverlayClips };
}
