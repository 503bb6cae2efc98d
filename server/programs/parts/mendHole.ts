import { fillHole } from "../../../engine/fill/hole/fillHole.ts";
import type { Raster } from "../../../engine/fill/raster.ts";

const side = 512;
/** What is around a scratch shows what belongs into it. */
const margin = 48;

/** Fills a hole that goes through a whole picture, piece by piece. Nothing is left of it. */
export function mendHole(picture: Raster, hole: Uint8Array): void {
	const { width, height } = picture;
	for (let top = 0; top < height; top += side)
		for (let left = 0; left < width; left += side)
			mendPiece(picture, hole, left, top);
}

function mendPiece(
	{ width, height, data }: Raster,
	hole: Uint8Array,
	left: number,
	top: number,
): void {
	const [x, y] = [Math.max(0, left - margin), Math.max(0, top - margin)];
	const across = Math.min(width, left + side + margin) - x;
	const down = Math.min(height, top + side + margin) - y;
	const part = {
		width: across,
		height: down,
		data: new Uint8ClampedArray(across * down * 4),
	};
	const missing = new Uint8Array(across * down);
	for (let row = 0; row < down; row++) {
		const from = (y + row) * width + x;
		const pixels = data.subarray(from * 4, (from + across) * 4);
		part.data.set(pixels, row * across * 4);
		missing.set(hole.subarray(from, from + across), row * across);
	}
	if (!missing.includes(1)) return;
	// Cracks are as thin as letters: what lies right beside them goes on there.
	fillHole(part, missing, true);
	for (let row = 0; row < down; row++) {
		const to = (y + row) * width + x;
		const pixels = part.data.subarray(row * across * 4, (row + 1) * across * 4);
		data.set(pixels, to * 4);
		// What is mended belongs to what is around the next one.
		hole.fill(0, to, to + across);
	}
}
