import { stat } from "node:fs/promises";
import { ffmpeg } from "./ffmpeg.ts";
import { ProgramError, type Surroundings } from "./runProgram.ts";

/** Speech needs no more, and recognisers are made for it. */
export const soundRate = 16_000;
export const bytesPerSecond = soundRate * 2;

const longestSec = 4 * 3600;

export interface Sound {
	/** Its samples: one after the other, 16 bits each, `soundRate` in a second. */
	path: string;
	seconds: number;
}

/** Decodes the sound in a file: only that tells how much there is. */
export async function openSound(
	path: string,
	surroundings: Surroundings,
): Promise<Sound> {
	const samples = `${path}.samples`;
	await ffmpeg(surroundings, [
		...["-i", path, "-map", "0:a:0", "-t", String(longestSec)],
		// What begins late or has gaps stays where it is in the film.
		...["-af", `aresample=${soundRate}:async=1:first_pts=0`],
		...["-ac", "1", "-f", "s16le", samples],
	]);
	const { size } = await stat(samples);
	if (!size) throw new ProgramError("There is no sound in it");
	return { path: samples, seconds: size / bytesPerSecond };
}
