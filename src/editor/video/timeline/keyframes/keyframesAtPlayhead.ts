/*
 * Answers what the keyframe controls can do with an item at the playhead, and makes those edits in
 * the project. Film time first becomes seconds from the item's start. Deletion, easing and the
 * questions asked here then take the nearest keyframe within a window that widens as the timeline
 * is zoomed out, while adding matches only within `keyframeTolerance`. The edits share one
 * signature, so that a caller can treat them alike.
 */
import type { KeyframeEasing } from "../../../../../engine/keyframes/easings.ts";
import { areCaptions } from "../../../../project/captions.ts";
import {
	changeItem,
	findItem,
	type ProjectState,
} from "../../../../project/projectDocument.ts";
import { isItemAt } from "../tracks/isItemAt.ts";
import type { TimelineView } from "../tracks/snapping.ts";
import { keyframeablePropertiesOf } from "./keyframeProperties.ts";
import {
	addKeyframeOfAll,
	deleteKeyframeNear,
	keyframeWindow,
	nearestKeyframe,
	setKeyframeEasing,
} from "./keyframes.ts";
import { timeOnItem } from "./timeOnItem.ts";

/** What the keyframe buttons offer for an item at the playhead. */
interface KeyframeButtons {
	keyframesAvailable: boolean;
	onKeyframe: boolean;
	/** There is no way to ease after the last keyframe. */
	onLastKeyframe: boolean;
}

export function keyframeButtons(
	project: ProjectState,
	clipId: string | undefined,
	{ playheadSec, pixelsPerSecond }: TimelineView,
): KeyframeButtons {
	const found = clipId === undefined ? undefined : findItem(project, clipId);
	// Effect clips and captions get no keyframe controls, and neither does an id that finds
	// nothing.
	if (!found || found.track === "effectClips" || areCaptions(found.item))
		return {
			keyframesAvailable: false,
			onKeyframe: false,
			onLastKeyframe: false,
		};
	const { item } = found;
	// Ten pixels wide to either side, but at least `keyframeTolerance`: 0.1 s at 100 pixels per
	// second, 0.034 s at 500.
	const window = keyframeWindow(pixelsPerSecond);
	const near = nearestKeyframe(item, playheadSec - item.startSec, window);
	const isLast = (time: number) =>
		!item.keyframeTimes.some((other) => other > time);
	return {
		keyframesAvailable:
			near !== undefined || isItemAt(item, playheadSec, 1 / pixelsPerSecond),
		onKeyframe: near !== undefined,
		onLastKeyframe: near !== undefined && isLast(near),
	};
}

type KeyframeEdit = (
	project: ProjectState,
	clipId: string,
	view: TimelineView,
) => ProjectState;

export const addKeyframeAtPlayhead: KeyframeEdit = (project, clipId, view) =>
	changeItem(project, clipId, (item) =>
		addKeyframeOfAll(
			item,
			keyframeablePropertiesOf(project, item),
			timeOnItem(item, view),
		),
	);

/**
 * Uses the same window as `keyframeButtons`, wider than the default of `deleteKeyframeNear`, so
 * that a keyframe found a few pixels away can be deleted too.
 */
export const deleteKeyframeAtPlayhead: KeyframeEdit = (project, clipId, view) =>
	changeItem(project, clipId, (item) =>
		deleteKeyframeNear(
			item,
			timeOnItem(item, view),
			keyframeWindow(view.pixelsPerSecond),
		),
	);

export const setKeyframeEasingAtPlayhead =
	(easing: KeyframeEasing): KeyframeEdit =>
	(project, clipId, view) =>
		changeItem(project, clipId, (item) => {
			// The keyframe is found with the wide window first, because `setKeyframeEasing` itself
			// matches points only within `keyframeTolerance`.
			const window = keyframeWindow(view.pixelsPerSecond);
			const near = nearestKeyframe(item, timeOnItem(item, view), window);
			return near === undefined ? item : setKeyframeEasing(item, near, easing);
		});

/** How the item moves on from its keyframe at the playhead. */
export function easingAtPlayhead(
	project: ProjectState,
	clipId: string | undefined,
	view: TimelineView,
): string | undefined {
	const item = clipId && findItem(project, clipId)?.item;
	if (!item) return undefined;
	const window = keyframeWindow(view.pixelsPerSecond);
	const near = nearestKeyframe(item, timeOnItem(item, view), window);
	if (near === undefined) return undefined;
	const points = Object.values(item.keyframes).flat();
	// The first track with a point at this keyframe answers for all of them. A point stored
	// without an easing is linear, as `pointOf` leaves that one out.
	return points.find(({ t }) => Math.abs(t - near) < 0.001)?.e ?? "linear";
}

/** What the easing of the keyframe at the playhead rules, on the timeline. */
export function easedSpan(
	project: ProjectState,
	clipId: string,
	view: TimelineView,
): [fromSec: number, toSec: number] {
	const item = findItem(project, clipId)?.item;
	const window = keyframeWindow(view.pixelsPerSecond);
	const near = item && nearestKeyframe(item, timeOnItem(item, view), window);
	// An empty span stands for no item or no keyframe at the playhead.
	if (!item || near === undefined) return [0, 0];
	// Relies on ascending times. For an item at 10 s with keyframes at 1 and 3, the first one
	// rules 11 to 13.
	const next = item.keyframeTimes.find((time) => time > near);
	// After the last keyframe the span ends with the item, or ten seconds on if that comes sooner.
	const longest = Math.min(near + 10, item.durationSec);
	return [item.startSec + near, item.startSec + (next ?? longest)];
}
