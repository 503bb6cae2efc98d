// Mends the scan of an old print in this folder: its scratches and its dust go, and its colours
// come back. "old" holds pixels of four bytes each, "seen" the same small.
import { readFileSync, writeFileSync } from "node:fs";
import { fillHole } from "../../engine/fill/fillHole.ts";
import type { Raster } from "../../engine/fill/raster.ts";
import { findScratches } from "./parts/findScratches.ts";
import { freshColors } from "./parts/freshColors.ts";

const side = 512;
/** What is around a scratch shows what belongs into it. */
const margin = 48;

const [width = 0, height = 0, seenWidth = 0, seenHeight = 0] = process.argv
	.slice(2)
	.map(Number);
const photo = readPixels("old", width, height);
const seen = readPixels("seen", seenWidth, seenHeight);
const hole = enlarged(findScratches(seen));
for (let top = 0; top < height; top += side)
	for (let left = 0; left < width; left += side) mend(left, top);
freshColors(photo);
writeFileSync("old", photo.data);

/** With a rim: the edge of a scratch is half of it. */
function enlarged(scratches: Uint8Array): Uint8Array {
	const large = new Uint8Array(width * height);
	const scale = width / seenWidth;
	const rim = 1.2;
	for (const [at, isThere] of scratches.entries()) {
		if (!isThere) continue;
		const [x, y] = [at % seenWidth, Math.floor(at / seenWidth)];
		const from = (place: number) =>
			Math.max(0, Math.floor((place - rim) * scale));
		const to = (place: number, end: number) =>
			Math.min(end, Math.ceil((place + 1 + rim) * scale));
		for (let row = from(y); row < to(y, height); row++)
			large.fill(1, row * width + from(x), row * width + to(x, width));
	}
	return large;
}

function mend(left: number, top: number): void {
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
		const pixels = photo.data.subarray(from * 4, (from + across) * 4);
		part.data.set(pixels, row * across * 4);
		missing.set(hole.subarray(from, from + across), row * across);
	}
	if (!missing.includes(1)) return;
	fillHole(part, missing);
	for (let row = 0; row < down; row++) {
		const to = (y + row) * width + x;
		const pixels = part.data.subarray(row * across * 4, (row + 1) * across * 4);
		photo.data.set(pixels, to * 4);
		// What is mended belongs to what is around the next one.
		hole.fill(0, to, to + across);
	}
}

function readPixels(file: string, width: number, height: number): Raster {
	return { width, height, data: new Uint8ClampedArray(readFileSync(file)) };
}
