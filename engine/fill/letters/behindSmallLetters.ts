import { fillHole, fillOn } from "../hole/fillHole.ts";
import type { Found } from "../hole/matches.ts";
import type { Raster } from "../raster.ts";

/** What lies so near to the letters tells whether anything goes on behind them, in pixels. */
const besideLettersPixels = 10;
/** By so much, from 0 to 255, it has changed … */
const changedLevels = 12;
/** … and where more than this share of it has, another filling fits. */
const mostChangedShare = 0.1;

/**
 * Fills what small letters hide in a film, which is as good as their whole line. What was once
 * found goes on while little changes, so that nothing flickers; else it would be seen to stand
 * still before what moves.
 */
export class BehindSmallLetters {
	#found?: Found;
	/** What was beside the letters when it was found. */
	#known?: Uint8ClampedArray;
	#beside?: readonly number[];

	/** Another scene has begun. */
	forget(): void {
		this.#found = undefined;
	}

	/** `hole` is 1 where letters are, and 2 where nothing may be copied from. */
	fill(picture: Raster, hole: Uint8Array): void {
		if (this.#found && !this.#hasChanged(picture.data)) {
			this.#found = fillOn(picture, hole, this.#found);
			return;
		}
		this.#beside ??= placesBeside(hole, picture.width);
		this.#known = picture.data.slice();
		this.#found = fillHole(picture, hole.slice());
	}

	#hasChanged(data: Uint8ClampedArray): boolean {
		const places = this.#beside ?? [];
		const before = this.#known ?? data;
		const now = places.filter((at) =>
			[0, 1, 2].some(
				(color) =>
					Math.abs(
						(data[at * 4 + color] as number) -
							(before[at * 4 + color] as number),
					) > changedLevels,
			),
		);
		return now.length > mostChangedShare * places.length;
	}
}

function placesBeside(hole: Uint8Array, width: number): number[] {
	const isSeen = hole.map((is) => Number(is === 1));
	const places: number[] = [];
	let edge = [...isSeen.keys()].filter((at) => isSeen[at]);
	for (let ring = 0; ring < besideLettersPixels; ring++) {
		const next: number[] = [];
		for (const at of edge)
			for (const to of [at - 1, at + 1, at - width, at + width]) {
				if (isSeen[to] !== 0) continue;
				isSeen[to] = 1;
				next.push(to);
			}
		places.push(...next);
		edge = next;
	}
	return places;
}
