/*
 * Makes captions with the machine's own recogniser or with a service; both ways go through
 * writeCaptions and differ in the Hearing they pass.
 */
import { hearByService } from "../speech/hearByService.ts";
import type { Recogniser } from "../speech/recogniser.ts";
import { eachAlone, writeCaptions } from "../speech/writeCaptions.ts";
import type { Means, Work } from "../work.ts";

export const isAble = ({ recogniser }: Means): boolean => Boolean(recogniser);

/**
 * Counts on isAble: without a recogniser, the cast would hide an undefined.
 */
export const work: Work<"/video/captions"> = (job) =>
	writeCaptions(job, (job.recogniser as Recogniser).hearing(job));

export const workByService: Work<"/video/captions"> = (job) =>
	writeCaptions(job, {
		// Services take files of up to 25 MB.
		longestSec: 300,
		hear: eachAlone(2, (piece) => hearByService(piece, job)),
	});
