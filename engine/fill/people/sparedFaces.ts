import type { Size } from "../../render/placement.ts";
import type { FaceBox } from "./bystanders.ts";
import { coversFace } from "./coversFace.ts";

/** Whatever was left over a face stays for so many seconds more: else it would flicker. */
const shortestStaySec = 0.5;

/** Tells in which pictures of a film a thing stays, for it lies over a face. */
export class SparedFaces {
	#lastSec = Number.NEGATIVE_INFINITY;

	/** `mask` covers the thing. */
	constructor(private readonly mask: OffscreenCanvas) {}

	/** `place` is where the mask has moved. */
	areHidden(
		faces: readonly FaceBox[],
		place: Parameters<typeof coversFace>[1],
		picture: Size,
		timeSec: number,
	): boolean {
		if (faces.some((face) => coversFace(this.mask, place, face, picture)))
			this.#lastSec = timeSec;
		return timeSec - this.#lastSec < shortestStaySec;
	}
}
