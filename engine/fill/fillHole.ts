import { addDetail } from "./addDetail.ts";
import {
	Dice,
	enlarge,
	findPatches,
	guess,
	improve,
	type Matches,
	measure,
} from "./patches.ts";
import { halve, type Level, levelOf, type Raster } from "./raster.ts";
import { spread } from "./spread.ts";
import { trustOf, vote } from "./vote.ts";

/** Patches are looked for at the sizes at which the hole has no more pixels than these. */
const mostSearched = 12_000;
/** The search begins where the hole is so small that its edge nearly fills it. */
const fewestMissing = 40;
/** Small sizes decide what comes where, and take no time: they get more turns. */
const patchTurns = 20_000;

/**
 * Fills a hole with what fits from around it: lines and textures go on, smooth ground stays
 * smooth. `hole` is 1 for each pixel that is missing; what the picture has there doesn't
 * matter. Only they change. The more there is around the hole, the better, but twice its
 * width and height are enough.
 */
export function fillHole(picture: Raster, hole: Uint8Array): void {
	const full = levelOf(picture, hole);
	if (!full.missing.length) return;
	const levels = smaller(full);
	const dice = new Dice();
	let before: { level: Level; matches: Matches } | undefined;
	for (const level of levels) {
		const matches = findPatches(level);
		if (before) enlarge(before.level, before.matches, level, matches, dice);
		else {
			spread(level);
			if (!matches.known) return;
			guess(matches, dice);
		}
		if (!before || level.missing.length <= mostSearched)
			search(level, matches, dice, before !== undefined);
		else addDetail(before.level, level, matches);
		before = { level, matches };
	}
}

/** The picture at all sizes that are worth a search, the smallest first. */
function smaller(full: Level): Level[] {
	const levels = [full];
	for (let level = full; level.missing.length > fewestMissing; ) {
		level = halve(level);
		if (findPatches(level).known < 50) break;
		levels.unshift(level);
	}
	return levels;
}

function search(
	level: Level,
	matches: Matches,
	dice: Dice,
	isGuessed: boolean,
): void {
	const trust = trustOf(level);
	if (isGuessed) vote(level, matches, trust, false);
	const wanted = Math.round(patchTurns / matches.targets.length);
	const turns = Math.min(Math.max(wanted, 4), 12);
	for (let turn = 1; turn <= turns; turn++) {
		measure(level, matches);
		improve(level, matches, 2, dice);
		vote(level, matches, trust, turn === turns);
	}
}
