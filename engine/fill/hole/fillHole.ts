import type { Bridge } from "../edges/bridge.ts";
import { findBridges } from "../edges/findBridges.ts";
import { layBridges } from "../edges/layBridges.ts";
import { halve, type Level, levelOf, type Raster } from "../raster.ts";
import { addDetail } from "./addDetail.ts";
import { blendPatches, trustOf } from "./blendPatches.ts";
import { Dice } from "./dice.ts";
import { fillInwards } from "./fillInwards.ts";
import type { Found, Matches } from "./matches.ts";
import {
	enlarge,
	findPatches,
	guess,
	improve,
	measure,
	takeNearest,
} from "./patches.ts";
import { spreadColors } from "./spreadColors.ts";
import { forgetTexture, noteTexture } from "./texture.ts";
import { TimesCopied } from "./timesCopied.ts";

/** Patches are looked for at the sizes at which the hole has no more pixels than these. */
const mostSearched = 12_000;
/** Between letters only small patches are known: they are looked for nearer to the full size. */
const mostBehindLetters = 40_000;
/** The search begins where the hole is so small that every known patch can be looked at. */
const fewestMissing = 800;
const fewestKnown = 50;
/**
 * A hole that grows by so much when it is halved is as thin as letters are: what lies beside
 * them tells more than a smaller size, at which nothing is left in between.
 */
const thinHoleGrowth = 1.2;
/** Small sizes decide what comes where, and take no time: they get more turns. */
const patchTurns = 20_000;
/** What is behind letters is like what lies so near to them, in pixels. */
const besideLettersPixels = 12;
/** Pieces come from here and there, and keep most of their own light. */
const holds = { smooth: 0.003, roughest: 100, rounds: 60 };

/**
 * Fills a hole with what fits from around it: lines and textures go on, smooth ground stays
 * smooth. `hole` is 1 for each pixel that is missing; what the picture has there doesn't
 * matter. Only they change. Nothing is copied from where it is 2. The more there is around the
 * hole, the better, but twice its width and height are enough. Gives where everything came from.
 */
export function fillHole(
	picture: Raster,
	hole: Uint8Array,
	isLetters = false,
): Found | undefined {
	const full = levelOf(picture, hole);
	const sizes = sizesOf(full, isLetters ? mostBehindLetters : mostSearched);
	if (!sizes) {
		spreadColors(full);
		return undefined;
	}
	const { searched, larger, opacity, bridges, isThin } = sizes;
	const dice = new Dice();
	let found: Found | undefined;
	for (const { level, matches } of searched) {
		if (found) enlarge(found, level, matches, dice);
		else if (isThin || isLetters) takeNearest(level, matches);
		else {
			fillInwards(level, matches);
			guess(matches, dice);
		}
		const farthest = isLetters ? besideLettersPixels : undefined;
		if (isLetters && !found) {
			// Small letters leave nothing between them that could be copied.
			if (areFar(level, matches)) {
				spreadColors(full);
				return undefined;
			}
			// Behind letters things go on as they are beside them.
			spreadColors(level);
		}
		const isGuessed = !isLetters && isThin;
		search(level, matches, dice, isGuessed || found !== undefined, farthest);
		found = { level, matches, bridges };
	}
	if (!found) return undefined;
	forgetTexture(found, opacity);
	enlargeFilling(found, larger);
	return found;
}

/** Whether most patches lie far from what is known. */
function areFar({ width }: Level, { targets, likes }: Matches): boolean {
	const isFar = (at: number) => {
		const like = likes[at] as number;
		const across = Math.abs((like % width) - (at % width));
		const down = Math.abs(Math.floor(like / width) - Math.floor(at / width));
		return Math.max(across, down) > besideLettersPixels;
	};
	return targets.filter(isFar).length * 2 > targets.length;
}

/**
 * Fills the same hole in the next picture of a film where much goes on behind it: edges are
 * looked for anew, and what fits begins with what did before. Gives where everything came from.
 */
export function fillOn(
	picture: Raster,
	hole: Uint8Array,
	{ level: { width }, matches: before }: Found,
): Found {
	const { level, larger, bridges } = sized(
		levelOf(picture, hole),
		(level) => level.width > width,
		findBridges,
	);
	const matches = findPatches(level);
	takeNearest(level, matches);
	for (const at of matches.targets) {
		const like = before.likes[at] as number;
		if (matches.isKnown[like]) matches.likes[at] = like;
	}
	const trust = trustOf(level);
	blendPatches(level, matches, trust);
	measure(level, matches);
	improve(level, matches, 2, new Dice());
	blendPatches(level, matches, trust, holds);
	const found = { level, matches, bridges };
	enlargeFilling(found, larger);
	return found;
}

function enlargeFilling(found: Found, larger: readonly Level[]): void {
	let filled = found.level;
	for (const level of larger) {
		addDetail(filled, level, found);
		filled = level;
	}
}

/**
 * Fills the same hole in the next picture of a film with what comes from the same places, so
 * that nothing flickers. Only what fits much better elsewhere by now comes from there.
 */
export function fillAgain(
	picture: Raster,
	hole: Uint8Array,
	{ level: { width }, matches, bridges }: Found,
): void {
	const { level, larger } = sized(
		levelOf(picture, hole),
		(level) => level.width > width,
		() => bridges,
	);
	const trust = trustOf(level);
	blendPatches(level, matches, trust);
	measure(level, matches);
	improve(level, matches, 1, new Dice(), { farthest: 8, enough: 0.6 });
	blendPatches(level, matches, trust, holds);
	enlargeFilling({ level, matches, bridges }, larger);
}

/** Halves a picture while it is too large, and lets edges go on through the hole at each size. */
function sized(
	full: Level,
	isTooLarge: (level: Level) => boolean,
	bridgesOf: (level: Level) => readonly Bridge[],
) {
	const larger: Level[] = [];
	let level = full;
	for (; isTooLarge(level); level = halve(level)) larger.unshift(level);
	const bridges = bridgesOf(level);
	return {
		bridges,
		level: layBridges(level, bridges, 1),
		larger: larger.map((level, at) =>
			layBridges(level, bridges, 2 ** (at + 1)),
		),
	};
}

/**
 * The picture at all sizes that are of use, the smallest first: those at which patches are
 * looked for, and those above them. The fourth byte of the former is no opacity but texture.
 * Nothing when no patch is known.
 */
function sizesOf(full: Level, most: number) {
	const finest = sized(
		full,
		({ missing }) => missing.length > most,
		findBridges,
	);
	const { larger, bridges } = finest;
	let { level } = finest;
	const matches = findPatches(level);
	if (!matches.known) return undefined;
	const opacity = noteTexture(level);
	const searched: Found[] = [{ level, matches, bridges }];
	let isThin = false;
	for (let scale = 0.5; level.missing.length > fewestMissing; scale /= 2) {
		const half = halve(level);
		isThin = half.missing.length * 4 > level.missing.length * thinHoleGrowth;
		if (isThin) break;
		level = layBridges(half, bridges, scale);
		const matches = findPatches(level);
		if (matches.known < fewestKnown) break;
		searched.unshift({ level, matches, bridges });
	}
	return { searched, larger, opacity, bridges, isThin };
}

function search(
	level: Level,
	matches: Matches,
	dice: Dice,
	isGuessed: boolean,
	farthest?: number,
): void {
	const trust = trustOf(level);
	if (isGuessed) blendPatches(level, matches, trust);
	const wanted = Math.round(patchTurns / matches.targets.length);
	const turns = Math.min(Math.max(wanted, 4), 12);
	// Between letters there is too little to choose from.
	const uses =
		farthest === undefined ? new TimesCopied(level, matches) : undefined;
	for (let turn = 1; turn <= turns; turn++) {
		measure(level, matches);
		improve(level, matches, 2, dice, { farthest, uses });
		blendPatches(level, matches, trust, turn === turns ? holds : undefined);
	}
}
