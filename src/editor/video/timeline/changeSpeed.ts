import {
	playedSecondsOf,
	sourceOffsetAt,
} from "../../../../engine/render/timeMap.ts";
import {
	findItem,
	type ProjectState,
} from "../../../project/projectDocument.ts";
import { setClipDuration } from "./clipDuration.ts";
import { applySpeedRamp, type SpeedChange, usableSpeed } from "./clipSpeed.ts";
import { remapKeyframes } from "./keyframes.ts";
import { compactOverlayLanes } from "./lanes.ts";
import { followMainTrack } from "./linkedItems.ts";
import { withMainTrack } from "./mainTrack.ts";

/** Plays a part of a clip or video overlay, given by fractions, faster or slower. */
export function applyMotionToClip(
	project: ProjectState,
	clipId: string,
	speed: number,
	endFraction = 1,
	startFraction = 0,
): ProjectState {
	const factor = usableSpeed(speed);
	return changeSpeed(project, clipId, (before) => before * factor, [
		startFraction,
		endFraction,
	]);
}

/** Plays a part of a clip or video overlay at one speed, whatever it was before. */
export function setClipSpeed(
	project: ProjectState,
	clipId: string,
	speed: number,
	part: readonly [start: number, end: number] = [0, 1],
): ProjectState {
	return changeSpeed(project, clipId, () => usableSpeed(speed), part);
}

function changeSpeed(
	project: ProjectState,
	clipId: string,
	change: SpeedChange,
	[startFraction, endFraction]: readonly [start: number, end: number],
): ProjectState {
	const found = findItem(project, clipId);
	if (!found) return project;
	const { track, index, item } = found;
	const ramp = applySpeedRamp(item, change, endFraction, startFraction);
	const faster = { ...setClipDuration(item, ramp.durationSec), ...ramp };
	const onSamePicture = (timeSec: number) =>
		playedSecondsOf(ramp, sourceOffsetAt(item, timeSec));
	const items = project[track].with(
		index,
		remapKeyframes(faster, onSamePicture),
	);
	if (track === "videoClips")
		return followMainTrack(project, withMainTrack(project, items), clipId);
	if (track !== "videoOverlayClips") return project;
	return { ...project, videoOverlayClips: compactOverlayLanes(items) };
}
