import {
	type PictureValues,
	pictureValues,
} from "../../../protocol/itemValues.ts";
import { evaluateKeyframes } from "../../keyframes/evaluateKeyframes.ts";
import type { EngineProject } from "../../project/engineProject.ts";
import type {
	DynamicTrack,
	ItemFields,
	StackTrack,
} from "../../protocol/stack.ts";
import {
	type KernelPass,
	type LayerContent,
	type PictureLook,
	plainLook,
	type WantedPicture,
} from "../framePlan.ts";

/** A time this close to an end belongs to what ends there. */
export const lastMoment = 0.001;

/** Phones film a little late: so close to a cut, the picture beyond it may count as begun. */
export const beforeCutSec = 0.006;

/** A project at one time: the tracks that are on and their values. */
export class Moment {
	readonly active: StackTrack[];
	/** Those that the layers planned so far show. */
	readonly pictures: WantedPicture[] = [];

	constructor(
		readonly project: EngineProject,
		readonly now: number,
	) {
		this.active = project.tracks.filter(
			(track) => track.startSec <= now && now < track.endSec,
		);
	}

	picture(key: string, path: string, sourceSec: number): LayerContent {
		this.pictures.push({ key, path, sourceSec });
		const steady = this.project.steady.get(path);
		return { kind: "picture", key, ...(steady && { steady }) };
	}

	/** The values of a track's keyframed properties. */
	keyframed(track: Partial<ItemFields>): Record<string, number> {
		return evaluateKeyframes(
			track.keyframes,
			this.now - (track.startSec as number),
		);
	}

	/**
	 * A track's value in percent, from its keyframes if it has any, as 0 to 1. A missing one
	 * changes nothing.
	 */
	percent(
		track: Partial<ItemFields>,
		property: "intensity" | keyof PictureValues,
	): number {
		const neutral =
			property === "intensity" ? 100 : pictureValues[property].range.neutral;
		const value = this.keyframed(track)[property] ?? track[property] ?? neutral;
		return Math.min(1, Math.max(0, value / 100));
	}

	/** What an item's values and its animations draw on its picture. */
	look(
		values: Partial<ItemFields>,
		belongs: (track: DynamicTrack) => boolean,
	): PictureLook {
		return {
			...plainLook,
			opacity: this.percent(values, "opacity"),
			animations: this.animations(belongs),
		};
	}

	private animations(belongs: (track: DynamicTrack) => boolean): KernelPass[] {
		return this.active.flatMap((track) =>
			track.type === "dynamic" && belongs(track)
				? {
						kind: "kernel",
						source: track.shaderSource,
						time: this.animationTime(track),
						seconds: this.now - track.startSec,
						length: track.endSec - track.startSec,
						intensity: 1,
					}
				: [],
		);
	}

	/** From 0, away, to 1, at rest. */
	private animationTime({ phase, startSec, endSec }: DynamicTrack): number {
		const fraction = (this.now - startSec) / (endSec - startSec);
		if (phase === "end") return 1 - fraction;
		if (phase === "combo") return Math.abs(1 - 2 * fraction);
		return fraction;
	}
}
