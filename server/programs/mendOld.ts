// Mends the scan of an old print in this folder: its scratches and its dust go, and its colours
// come back. "old" holds pixels of four bytes each, "seen" the same small. Says "nothing" where
// nobody would see a difference.
import { readFileSync, writeFileSync } from "node:fs";
import type { Raster } from "../../engine/fill/raster.ts";
import { findDamage } from "./parts/findDamage.ts";
import { freshColors } from "./parts/freshColors.ts";
import { mendHole } from "./parts/mendHole.ts";

/** Colours that change by less than this in the mean, of 255, are as fresh as before. */
const leastChange = 10;

const [width = 0, height = 0, seenWidth = 0, seenHeight = 0] = process.argv
	.slice(2)
	.map(Number);
const photo = readPixels("old", width, height);
const seen = readPixels("seen", seenWidth, seenHeight);
const isFaded = freshColors(structuredClone(seen)) > leastChange;
const damage = await findDamage(seen, isFaded);
const isDamaged = damage.includes(1);
if (isDamaged) mendHole(photo, enlarged(damage));
freshColors(photo);
if (isDamaged || isFaded) writeFileSync("old", photo.data);
else console.log("nothing");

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

function readPixels(file: string, width: number, height: number): Raster {
	return { width, height, data: new Uint8ClampedArray(readFileSync(file)) };
}
