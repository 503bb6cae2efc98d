import type { Bridge } from "../edges/bridge.ts";
import type { Level } from "../raster.ts";

/** Patches reach so far from their middle. */
export const patchReach = 3;

/** For each patch that touches the hole, the known patch that looks most like it. */
export interface Matches {
	/** The middles of the patches that touch the hole, row by row. */
	targets: Int32Array;
	/** By the place of a middle: the middle of its like; -1 for all that is known. */
	likes: Int32Array;
	/** How much the two differ. */
	costs: Int32Array;
	/** 1 for the middles of patches that are known as a whole. */
	isKnown: Uint8Array;
	/** How many of them there are. */
	known: number;
}

/** Likes that were found at one of the sizes. */
export interface Found {
	level: Level;
	matches: Matches;
	/** The edges that go on through the hole. */
	bridges: readonly Bridge[];
}
