import { availableParallelism } from "node:os";
import { runOwnProgram, type Surroundings } from "../runProgram.ts";
import { findSpeechModel } from "./findSpeechModel.ts";
import { hasPocketsphinx, hearByPocketsphinx } from "./pocketsphinx.ts";
import { eachAlone, type Hearing } from "./writeCaptions.ts";

/** What this machine itself writes speech down with. */
export interface Recogniser {
	/** The only one that it knows; empty where it may know several. */
	language: string;
	hearing(surroundings: Surroundings): Hearing;
}

const cores = Math.max(1, Math.floor(availableParallelism() / 4));

/** A model that the operator has put into the folder, else one for English that Debian has. */
export async function findRecogniser(
	models: string,
): Promise<Recogniser | undefined> {
	const model = await findSpeechModel(models);
	if (model)
		return {
			language: "",
			hearing: (surroundings) => ({
				// Some models hear no more than half a minute at once.
				longestSec: 28,
				hear: (pieces, onHeard) =>
					runOwnProgram(
						"hearSpeech",
						[JSON.stringify(model), cores, ...pieces],
						surroundings,
						(line) => {
							const { piece, words } = JSON.parse(line);
							onHeard(piece, words);
						},
					),
			}),
		};
	if (!hasPocketsphinx()) return undefined;
	return {
		language: "en",
		hearing: (surroundings) => ({
			longestSec: 20,
			hear: eachAlone(cores, (piece) =>
				hearByPocketsphinx(piece, surroundings),
			),
		}),
	};
}
