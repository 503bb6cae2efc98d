import { enlargeFilling, mostSearched } from "./fillHole.ts";
import { layOut } from "./layOut.ts";
import {
	Dice,
	enlarge,
	type Found,
	findPatches,
	guess,
	improve,
	type Matches,
	measure,
} from "./patches.ts";
import { halve, type Level, levelOf, type Raster } from "./raster.ts";
import { spread } from "./spread.ts";
import { forgetTexture, noteTexture } from "./texture.ts";
import { trustOf, vote } from "./vote.ts";

/** What comes where is decided where so many pixels at most are missing. */
const mostLaidOut = 7000;
const fewestKnown = 50;
const mostSearchedAmongFew = 4 * mostSearched;
/** Pieces fit well, and bring their light along: it may flow far. */
const holds = { smooth: 0.0003, roughest: 1000, rounds: 200 };

/**
 * A picture that is to go on to the left, or above and below: then it was turned. Beside it,
 * behind a gap, stands its mirrored image, and then its first columns once more: there one sees
 * how the two would meet. Upside down nothing looks right, so turned pictures have none.
 */
export interface Beyond {
	/** So many columns are missing. */
	margin: number;
	/** The column where the picture ends. */
	gap: number;
	/** So far to the right of the missing part stands what it would be in a mirror. */
	mirrored: number | undefined;
}

/** How many columns behind the mirrored image are enough, where so many pixels are missing. */
export const seenBeyondAxis = (missing: number): number =>
	Math.ceil(16 * Math.max(1, Math.sqrt(missing / mostLaidOut)));

/**
 * Lets a picture go on with large pieces of itself. `hole` is 1 for each pixel that is missing,
 * and 2 where nothing is copied from.
 */
export function fillBeyond(
	picture: Raster,
	hole: Uint8Array,
	{ margin, gap, mirrored }: Beyond,
): void {
	let level = levelOf(picture, hole);
	const larger: Level[] = [];
	let times = 1;
	let matches = findPatches(level);
	while (level.missing.length > mostSearched) {
		const half = halve(level);
		const found = findPatches(half);
		// What is there is narrow beside what is missing.
		const isEnough = found.known >= fewestKnown;
		if (!isEnough && level.missing.length < mostSearchedAmongFew) break;
		larger.unshift(level);
		[level, matches, times] = [half, found, times * 2];
	}
	if (!matches.known) {
		for (const each of [level, ...larger]) spread(each);
		return;
	}
	const opacity = noteTexture(level);
	const searched = [{ level, matches }];
	while (level.missing.length > mostLaidOut) {
		level = halve(level);
		matches = findPatches(level);
		if (matches.known < fewestKnown) break;
		searched.unshift({ level, matches });
		times *= 2;
	}
	const dice = new Dice();
	let found: Found | undefined;
	for (const { level, matches } of searched) {
		if (found) enlarge(found, level, matches, dice);
		else {
			layOut(level, matches, {
				margin: Math.ceil(margin / times),
				gap: Math.trunc(gap / times),
				mirrored: mirrored && mirrored / times,
			});
			guess(matches, dice);
		}
		settle(level, matches, dice);
		found = { level, matches, bridges: [] };
	}
	if (!found) return;
	forgetTexture(found, opacity);
	enlargeFilling(found, larger);
}

/** Moves pieces a little where that fits better, and lets them flow into each other. */
function settle(level: Level, matches: Matches, dice: Dice): void {
	const trust = trustOf(level);
	vote(level, matches, trust);
	for (let turn = 0; turn < 2; turn++) {
		measure(level, matches);
		improve(level, matches, 1, dice, { farthest: 1, enough: 0.8 });
		vote(level, matches, trust);
	}
	vote(level, matches, trust, holds);
}
