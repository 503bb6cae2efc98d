import type { People } from "../../../engine/fill/people/bystanders.ts";
import { readMask } from "../../../engine/mask/maskPicture.ts";
import type { KnownPicture } from "../../../engine/models/things/knownPicture.ts";
import { sizeWithin } from "../../../engine/render/placement.ts";
import { appStrings } from "../../l10n/appStrings.ts";
import { modelEngine } from "../../native/modelEngine.ts";
import { UserMessageError } from "../../ui/process/uiErrors.ts";
import type { Look } from "./lookInto.ts";
import type { Mask, Place } from "./mask.ts";

/** Taps nearer than that to each other mean the same thing. */
const sameThing = 0.02;

/** What lies around selected things. */
export type Surroundings = Pick<People, "subject" | "beside" | "hidesVehicle">;

/** Selects things by taps: one on a thing takes it in, one on what is selected takes it out. */
export class TappedThings {
	#known?: Promise<KnownPicture>;
	/** Where things were taken in. */
	#taps: Place[] = [];
	/** Of the models' files, from 0 to 1. */
	#loaded = 1;

	constructor(
		private readonly mask: Pick<
			Mask,
			"canvas" | "isPainted" | "covers" | "add" | "subtract"
		>,
		private readonly look: Look,
		/** Whether taps also take in skies, walls and floors. */
		private readonly takes: "things" | "all" = "all",
	) {}

	/** Looks at the picture ahead of the first tap, which then has its answer at once. */
	prepare(): Promise<KnownPicture> {
		this.#known ??= this.look((loaded) => {
			this.#loaded = loaded;
		});
		// The next one tries again.
		this.#known.catch(() => {
			this.#known = undefined;
		});
		return this.#known;
	}

	/**
	 * `report` hears how much of the models is here when they are not on the device yet. Gives the
	 * place of what was meant: fingers miss small things.
	 */
	async tap(
		place: Place,
		report: (loaded: number) => void,
		signal: AbortSignal,
	): Promise<Place | undefined> {
		const waits = setInterval(() => {
			if (this.#loaded < 1) report(this.#loaded);
		}, 200);
		const known = await this.prepare().finally(() => clearInterval(waits));
		if (signal.aborted) return undefined;
		const { mask } = this;
		const isSelected = mask.covers(place);
		const others = this.#taps.filter(
			(tap) =>
				Math.hypot(tap.x - place.x, tap.y - place.y) > sameThing &&
				mask.covers(tap),
		);
		const { calls } = modelEngine;
		const thing =
			isSelected || this.takes === "all"
				? {
						mask: await calls.objectAt(known, place, isSelected ? others : []),
						place,
					}
				: await calls.thingAt(known, place);
		if (signal.aborted) return undefined;
		if (!thing) throw new UserMessageError(appStrings.tapThing);
		if (isSelected) mask.subtract(thing.mask);
		else {
			this.#taps.push(thing.place);
			mask.add(thing.mask);
		}
		return thing.place;
	}

	/** Whether all that is selected are things that were tapped. */
	get areAll(): boolean {
		const { mask } = this;
		return !mask.isPainted && this.#taps.some((tap) => mask.covers(tap));
	}

	/**
	 * What the picture is about, and who touches what is selected. Empty where nothing stands out, or
	 * the models are missing.
	 */
	async surroundings(): Promise<Surroundings> {
		const known = await this.#known?.catch(() => undefined);
		if (!known?.subject)
			return { subject: { width: 1, height: 1, alpha: new Uint8Array(1) } };
		const { width, height, shares } = known.subject;
		const { canvas } = this.mask;
		const selected = readMask(canvas, sizeWithin(canvas, 512));
		return {
			subject: {
				width,
				height,
				alpha: Uint8Array.from(shares, (is) => is * 255),
			},
			...(await modelEngine.calls.beingsBeside(known, selected)),
		};
	}
}
