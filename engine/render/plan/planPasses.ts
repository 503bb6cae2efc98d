/*
 * Turns the active filter, adjustment and effect tracks into passes, in the order of the tracks,
 * which the renderer's result depends on. Tracks of other types, and those that change nothing,
 * give no pass.
 */
import type { StackTrack } from "../../protocol/stack.ts";
import { adjustmentsOf } from "../adjustments.ts";
import type { Pass } from "../framePlan.ts";
import type { Moment } from "./moment.ts";

/** Filters, adjustments and effects. */
export function planPasses(moment: Moment): Pass[] {
	return moment.active.flatMap((track) => passOf(track, moment) ?? []);
}

/** What a filter, adjustment or effect track does to the main picture. */
function passOf(track: StackTrack, moment: Moment): Pass | undefined {
	switch (track.type) {
		case "filter":
			return {
				kind: "lut",
				size: track.lutSize,
				data: track.lutData,
				intensity: moment.percent(track, "intensity"),
			};
		case "tune":
		case "color": {
			// Keyframes are spread last, so they override the fixed values of the same name.
			const values = adjustmentsOf(
				{ ...parsedParams(track), ...moment.keyframed(track) },
				moment.percent(track, "intensity"),
			);
			return values && { kind: "adjust", values };
		}
		case "dynamic":
			// With a phase the track is an animation of one clip or overlay, which belongs in that
			// layer's look.
			if (track.phase) return undefined;
			return {
				kind: "kernel",
				source: track.shaderSource,
				time: moment.now - track.startSec,
				seconds: moment.now - track.startSec,
				length: track.endSec - track.startSec,
				intensity: moment.percent(track, "intensity"),
			};
		default:
			return undefined;
	}
}

const paramsByJson = new Map<string, Record<string, number>>();

/** Panels send a new text for each step of a slider, so few are remembered. */
function parsedParams(track: { paramsJson: string }): Record<string, number> {
	// The parsed object is shared between frames, so callers must copy it rather than change it,
	// as passOf does by spreading.
	let params = paramsByJson.get(track.paramsJson);
	if (!params) {
		params = JSON.parse(track.paramsJson) as Record<string, number>;
		// Emptying the whole map when it is full keeps it at 64 entries at most; what is still in
		// use is parsed once more.
		if (paramsByJson.size >= 64) paramsByJson.clear();
		paramsByJson.set(track.paramsJson, params);
	}
	return params;
}
