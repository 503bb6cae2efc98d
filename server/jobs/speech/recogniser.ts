import { availableParallelism } from "node:os";
import type { Surroundings } from "../runProgram.ts";
import { hasPocketsphinx, hearByPocketsphinx } from "./pocketsphinx.ts";
import type { Hearing } from "./writeCaptions.ts";

/** What this machine itself writes speech down with. */
export interface Recogniser {
	/** The only one that it knows; empty where it knows several. */
	language: string;
	hearing(surroundings: Surroundings): Hearing;
}

export async function findRecogniser(): Promise<Recogniser | undefined> {
	if (!(await hasPocketsphinx())) return undefined;
	return {
		language: "en",
		hearing: (surroundings) => ({
			longestSec: 20,
			atOnce: Math.max(1, Math.floor(availableParallelism() / 4)),
			hear: (piece) => hearByPocketsphinx(piece, surroundings),
		}),
	};
}
