import { boxBlur } from "../../mask/boxBlur.ts";
import { type Colors, readColors } from "../../mask/colors.ts";
import type { MaskPicture } from "../../mask/maskPicture.ts";
import { stretcher } from "../../mask/stretch.ts";

/** Movement is looked for at this size, where grain is no longer seen. */
const comparedSide = 128;
/** Where pictures differ by less than this, nothing has moved. */
const mostStillDifference = 0.08;
/** What changes over so many places to each side is no edge but a part that comes or goes. */
const broadPlaces = 3;
/** From the first on such a part is seen, from the second on it counts in full. */
const [least, most] = [0.3, 0.6];

interface Known {
	alpha: Uint8Array;
	/** The mask and the picture made small, and where the mask had changed. */
	shares: Float32Array;
	changed: Float32Array;
	colors: Colors;
}

/** Keeps the edges of a mask where they are while a film stands still. */
export class CalmEdges {
	#before?: Known;

	/** `memory`: so much of what was known stays where nothing moves. */
	calm(picture: ImageBitmap, mask: MaskPicture, memory: number): void {
		const colors = readColors(picture, {
			width: comparedSide,
			height: comparedSide,
		});
		const before = this.#before;
		let changed = new Float32Array(comparedSide * comparedSide);
		if (before?.alpha.length === mask.alpha.length) {
			const still = stillnessOf(colors, before.colors);
			changed = changeOf(smallShares(mask), before.shares);
			// What changes for a single picture only blinks; what goes for good would stay as a ghost.
			const lasting = changed.map((much, at) =>
				Math.min(much, before.changed[at] as number),
			);
			// Its own edge goes with it.
			const around = boxBlur(
				lasting,
				comparedSide,
				comparedSide,
				broadPlaces + 1,
			);
			const kept = still.map(
				(share, at) =>
					memory * share * Math.max(0, 1 - 8 * (around[at] as number)),
			);
			keep(mask, before.alpha, kept);
		}
		const { alpha } = mask;
		this.#before = { alpha, shares: smallShares(mask), changed, colors };
	}
}

/** How surely each place is in a part that came or went, from 0 to 1. */
function changeOf(
	now: Float32Array,
	before: Float32Array,
): Float32Array<ArrayBuffer> {
	const change = now.map((share, at) => share - (before[at] as number));
	return Float32Array.from(
		boxBlur(change, comparedSide, comparedSide, broadPlaces),
		(much) =>
			Math.min(1, Math.max(0, (Math.abs(much) - least) / (most - least))),
	);
}

function keep(
	{ width, height, alpha }: MaskPicture,
	before: Uint8Array,
	kept: Float32Array,
): void {
	const fill = stretcher(
		{ width: comparedSide, height: comparedSide },
		{ width, height },
	);
	const row = new Float32Array(width);
	for (let y = 0, at = 0; y < height; y++) {
		fill(kept, y, row);
		for (let x = 0; x < width; x++, at++) {
			const now = alpha[at] as number;
			alpha[at] = now + (row[x] as number) * ((before[at] as number) - now);
		}
	}
}

/** 1 where two pictures are the same, 0 where something has moved. */
function stillnessOf(one: Colors, other: Colors): Float32Array {
	return one.red.map((_, at) => {
		const of = (name: "red" | "green" | "blue") =>
			Math.abs((one[name][at] as number) - (other[name][at] as number));
		const change = (of("red") + of("green") + of("blue")) / 3;
		return Math.max(0, 1 - change / mostStillDifference);
	});
}

function smallShares({ width, height, alpha }: MaskPicture): Float32Array {
	return Float32Array.from({ length: comparedSide * comparedSide }, (_, at) => {
		const x = Math.floor((((at % comparedSide) + 0.5) / comparedSide) * width);
		const y = Math.floor(
			((Math.floor(at / comparedSide) + 0.5) / comparedSide) * height,
		);
		return (alpha[y * width + x] as number) / 255;
	});
}
