import { fillGround } from "../ground/fillGround.ts";
import type { HoledPart } from "../ground/holedPart.ts";
import { fillAgain } from "../hole/fillHole.ts";
import type { Found } from "../hole/matches.ts";
import { passersBefore } from "./passersBefore.ts";
import { Surroundings } from "./surroundings.ts";

/** Fills the place of a thing in a film again and again, as calmly as its surroundings are. */
export class BehindThing {
	#found: Found | undefined;
	#surroundings?: Surroundings;

	constructor(private readonly part: HoledPart) {}

	/** What fits there; `draw` puts the picture into its place. */
	fill(
		draw: (context: OffscreenCanvasRenderingContext2D) => void,
	): OffscreenCanvas {
		const { missing, size } = this.part;
		const around = this.part.read(draw);
		const isNew = this.#surroundings?.clear(around);
		this.#surroundings ??= new Surroundings(around);
		const stays = isNew && passersBefore(isNew, missing, size);
		if (this.#found) fillAgain(around, missing, this.#found);
		else this.#found = fillGround(around, this.part).found;
		return this.part.filling(around, { stays });
	}
}
