import type { TrialEffect } from "../../project/engineProject.ts";
import type { DynamicTrack, StackTrack } from "../../protocol/stack.ts";
import { adjustmentsOf } from "../adjustments.ts";
import type { FramePlan, Pass } from "../framePlan.ts";
import type { Moment } from "./moment.ts";

/** Filters, adjustments and effects, those on trial after those of the project. */
export function planPasses(
	moment: Moment,
): Pick<FramePlan, "passes" | "finalPasses"> {
	const trials = (isFinal: boolean) =>
		moment.project.trialEffects
			.filter((effect) => isOverEverything(effect) === isFinal)
			.flatMap((effect) => trialPass(effect, moment) ?? []);
	return {
		passes: [
			...moment.active.flatMap((track) => passOf(track, moment) ?? []),
			...trials(false),
			...projectTune(moment),
		],
		finalPasses: trials(true),
	};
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
			const values = adjustmentsOf(
				{ ...parsedParams(track), ...moment.keyframed(track) },
				moment.percent(track, "intensity"),
			);
			return values && { kind: "adjust", values };
		}
		case "dynamic":
			if (track.targetOverlayId !== undefined || isClipAnimation(track))
				return undefined;
			return {
				kind: "kernel",
				source: track.shaderSource,
				time: moment.now - track.startSec,
				intensity: moment.percent(track, "intensity"),
			};
		default:
			return undefined;
	}
}

function trialPass(effect: TrialEffect, moment: Moment): Pass | undefined {
	if (effect.lut) return { kind: "lut", ...effect.lut, intensity: 1 };
	// Without its table, a colour filter would turn the picture black.
	const needsTable = /\buLut\b/.test(effect.shaderSource);
	if (!effect.shaderSource || needsTable) return undefined;
	return {
		kind: "kernel",
		source: effect.shaderSource,
		time: moment.now,
		intensity: 1,
	};
}

function projectTune({ project }: Moment): Pass[] {
	const values = adjustmentsOf(project.tune, 1);
	return values ? [{ kind: "adjust", values }] : [];
}

/** The green-screen preview judges the finished picture. */
const isOverEverything = ({ effectId }: TrialEffect) =>
	effectId === "chromakey_preview";

const isClipAnimation = (track: DynamicTrack) =>
	/_anim_(start|end|combo)_/.test(track.trackId);

const paramsByJson = new Map<string, Record<string, number>>();

/** Panels send a new text for each step of a slider, so few are remembered. */
function parsedParams(track: { paramsJson: string }): Record<string, number> {
	let params = paramsByJson.get(track.paramsJson);
	if (!params) {
		params = JSON.parse(track.paramsJson) as Record<string, number>;
		if (paramsByJson.size >= 64) paramsByJson.clear();
		paramsByJson.set(track.paramsJson, params);
	}
	return params;
}
