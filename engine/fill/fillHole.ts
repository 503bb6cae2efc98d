import { addDetail } from "./addDetail.ts";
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
import { peel } from "./peel.ts";
import { halve, type Level, levelOf, type Raster } from "./raster.ts";
import { spread } from "./spread.ts";
import { trustOf, vote } from "./vote.ts";

/** Patches are looked for at the sizes at which the hole has no more pixels than these. */
const mostSearched = 12_000;
/** The search begins where the hole is so small that its edge nearly fills it. */
const fewestMissing = 40;
const fewestKnown = 50;
/** Small sizes decide what comes where, and take no time: they get more turns. */
const patchTurns = 20_000;

/**
 * Fills a hole with what fits from around it: lines and textures go on, smooth ground stays
 * smooth. `hole` is 1 for each pixel that is missing; what the picture has there doesn't
 * matter. Only they change. The more there is around the hole, the better, but twice its
 * width and height are enough. Gives where everything came from.
 */
export function fillHole(picture: Raster, hole: Uint8Array): Found | undefined {
	const sizes = sizesOf(levelOf(picture, hole));
	const dice = new Dice();
	let found: Found | undefined;
	let filled: Level | undefined;
	for (const { level, matches } of sizes) {
		if (matches) {
			if (found) enlarge(found, level, matches, dice);
			else {
				if (!matches.known) {
					spread(level);
					return undefined;
				}
				peel(level, matches);
				guess(matches, dice);
			}
			search(level, matches, dice, found !== undefined);
			found = { level, matches };
		} else if (found && filled) addDetail(filled, level, found);
		filled = level;
	}
	return found;
}

/**
 * Fills the same hole in the next picture of a film with what comes from the same places, so
 * that nothing flickers. Only what fits much better elsewhere by now comes from there.
 */
export function fillAgain(
	picture: Raster,
	hole: Uint8Array,
	{ level: { width }, matches }: Found,
): void {
	const larger: Level[] = [];
	let level = levelOf(picture, hole);
	for (; level.width > width; level = halve(level)) larger.unshift(level);
	const trust = trustOf(level);
	vote(level, matches, trust, false);
	measure(level, matches);
	improve(level, matches, 1, new Dice(), { farthest: 8, enough: 0.6 });
	vote(level, matches, trust, true);
	const found = { level, matches };
	let filled = level;
	for (const next of larger) {
		addDetail(filled, next, found);
		filled = next;
	}
}

/**
 * The picture at all sizes that are of use, the smallest first, with the patches of those at
 * which their likes are looked for.
 */
function sizesOf(full: Level): { level: Level; matches?: Matches }[] {
	const sizes: { level: Level; matches?: Matches }[] = [];
	for (let level = full; ; level = halve(level)) {
		const isSmall = level.missing.length <= mostSearched;
		const matches = isSmall ? findPatches(level) : undefined;
		if (matches && matches.known < fewestKnown && sizes.length) break;
		sizes.unshift({ level, matches });
		if (level.missing.length <= fewestMissing) break;
	}
	const [smallest] = sizes;
	if (smallest) smallest.matches ??= findPatches(smallest.level);
	return sizes;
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
