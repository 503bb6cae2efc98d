import { readMask } from "../../mask/maskPicture.ts";
import type { Size } from "../../render/placement.ts";

/** How many pixels of a picture a mask covers below each other at most. */
export function highestIn(mask: OffscreenCanvas, { height }: Size): number {
	const { alpha } = readMask(mask, mask);
	const runs = new Uint16Array(mask.width);
	let most = 0;
	for (const [at, is] of alpha.entries()) {
		const run = is ? (runs[at % mask.width] as number) + 1 : 0;
		runs[at % mask.width] = run;
		most = Math.max(most, run);
	}
	return (most * height) / mask.height;
}
