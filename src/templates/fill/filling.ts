import type { TemplateProject } from "../../../protocol/templates/templateProject.ts";
import { sameLengthSec } from "../../editor/video/timeline/times/filmPart.ts";
import type { AiPlace } from "../apply/aiPlaces.ts";
import { listTemplateSlots, neededSecOf } from "../snapshot/slotFill.ts";

/** A place of a template that waits for something. */
interface Place {
	slotClipId: string;
	/** So much of a video is needed; any photo will do. */
	neededSec: number;
	/** Over the film: without anything it is left out. */
	isOptional: boolean;
	/** What is put there is made anew, by a model or in a style. */
	isAiEdit?: boolean;
}

/** Something that was picked for a template. */
export interface PickedClip {
	/** Where it lies in the app's files. */
	path: string;
	/** Undefined for photos. */
	durationSec?: number;
}

/** What has been picked, and where it goes. */
export interface Filling {
	readonly places: readonly Place[];
	/** What fills each place. */
	readonly fills: readonly (PickedClip | undefined)[];
	readonly picked: readonly PickedClip[];
	/** The place that the next tap fills; none when all are full. */
	readonly current?: number;
}

export function emptyFilling(
	template: TemplateProject,
	aiPlaces: readonly AiPlace[],
): Filling {
	const places = listTemplateSlots(template).map(({ slotClipId, kind }) => ({
		slotClipId,
		isAiEdit: aiPlaces.some((place) => place.slotClipId === slotClipId),
		neededSec: neededSecOf(template, slotClipId),
		isOptional: kind !== "video",
	}));
	return withNext({ places, fills: places.map(() => undefined), picked: [] });
}

/** Whether there is enough of it for the place. */
export function fits(clip: PickedClip, place: Place): boolean {
	const { durationSec } = clip;
	return (
		durationSec === undefined || durationSec >= place.neededSec - sameLengthSec
	);
}

/**
 * Puts what was picked together into the empty places, in order. What is too short for its
 * turn changes places with another one, as long as that gives each its place.
 */
export function addPicked(
	filling: Filling,
	added: readonly PickedClip[],
): Filling {
	const { places } = filling;
	const fills = [...filling.fills];
	const open = places.flatMap((_, at) => (fills[at] ? [] : at));
	const seat = (clip: PickedClip, tried: Set<number>): boolean => {
		const fitting = open.filter((at) => fits(clip, places[at] as Place));
		const free = fitting.find((at) => !fills[at]);
		if (free !== undefined) {
			fills[free] = clip;
			return true;
		}
		for (const at of fitting) {
			const seated = fills[at];
			if (!seated || tried.has(at)) continue;
			tried.add(at);
			fills[at] = clip;
			if (seat(seated, tried)) return true;
			fills[at] = seated;
		}
		return false;
	};
	for (const clip of added) seat(clip, new Set());
	return withNext({
		places,
		fills,
		picked: [...filling.picked, ...added],
	});
}

/** Puts one of those that were picked into the current place; the next tap fills the next one. */
export function fillCurrent(filling: Filling, clip: PickedClip): Filling {
	const { current, places, fills } = filling;
	const place = current !== undefined && places[current];
	if (!place || !fits(clip, place)) return filling;
	return withNext({ ...filling, fills: fills.with(current, clip) });
}

export function emptyPlace(filling: Filling, at: number): Filling {
	return { ...filling, fills: filling.fills.with(at, undefined), current: at };
}

/** Whether there is a film in it already. */
export const isEnough = ({ places, fills }: Filling) =>
	places.every(({ isOptional }, at) => isOptional || fills[at]) &&
	fills.some((clip) => clip);

export const isFull = ({ fills }: Filling) => fills.every((clip) => clip);

/** What was picked once more, by its place among that. */
export const withFills = (
	{ places }: Filling,
	picked: readonly PickedClip[],
	fills: readonly number[],
): Filling =>
	withNext({
		places,
		fills: places.map((_, at) => picked[fills[at] ?? -1]),
		picked,
	});

function withNext(filling: Filling): Filling {
	const { fills, current = -1 } = filling;
	const after = fills.findIndex((clip, at) => !clip && at > current);
	const next = after < 0 ? fills.indexOf(undefined) : after;
	return { ...filling, current: next < 0 ? undefined : next };
}
