import { availableParallelism } from "node:os";
import { busiestRate } from "../../../engine/media/film/busiestRate.ts";
import { ffmpeg, joinFilms } from "../ffmpeg.ts";
import type { Film } from "../openFilm.ts";
import type { Work } from "../work.ts";

const factor = 2;
const shortestPart = 30;
/** A picture between two is found with the help of those around them. */
const neighbours = 6;
/** One part takes a core and a half. */
const mostParts = Math.max(1, Math.floor(availableParallelism() / 2));
const bytesPerPixel = 540;

interface Part {
	/** What is read of the film, in seconds. */
	seekSec: number;
	readSec: number;
	/** The new pictures that are left out at the start, for an earlier part has them. */
	skipped: number;
	/** Those that the part brings. */
	count: number;
}

/**
 * Draws a picture between every two, along the way that things move. That is slow and
 * uses one core, so parts of the film are worked on side by side.
 */
export const work: Work<"/video/interpolate"> = async (job) => {
	const { video } = job.files;
	const rate = rateOf(video);
	const fitting = job.memory / (video.width * video.height * bytesPerPixel);
	const parts = partsOf(video, rate, Math.min(mostParts, fitting));
	const total = parts.reduce((sum, { count }) => sum + count, 0);
	const done = parts.map(() => 0);
	const failed = new AbortController();
	const signal = AbortSignal.any([job.signal, failed.signal]);
	const names = parts.map((_, index) => `part${index}.mp4`);
	const drawPart = (part: Part, index: number) =>
		ffmpeg(
			{ ...job, signal },
			[
				...["-ss", part.seekSec.toFixed(6), "-t", part.readSec.toFixed(6)],
				...["-i", video.path, "-map", "0:V:0", "-vf", filterOf(part, rate)],
				// Without pictures that look ahead, parts join without a gap.
				...["-c:v", "libx264", "-preset", "fast", "-crf", "18", "-bf", "0"],
				...["-threads", "2", "-pix_fmt", "yuv420p", names[index] as string],
			],
			(made) => {
				done[index] = made;
				job.onProgress(done.reduce((sum, count) => sum + count, 0) / total);
			},
		).catch((error) => failed.abort(error));
	await Promise.all(parts.map(drawPart));
	signal.throwIfAborted();
	await joinFilms(job, names, video, job.output);
};

interface Rate {
	/** Pictures a second where the film moves, in FFmpeg's words. */
	before: string;
	after: string;
	afterPerSec: number;
	/** Whether pictures are missing where nothing moves, as in a recorded screen. */
	hasRests: boolean;
}

function rateOf({ times, rate: [pictures, seconds] }: Film): Rate {
	const busiest = Math.round(busiestRate(times));
	const hasRests = busiest > (1.6 * pictures) / seconds;
	const [before, per] = hasRests ? [busiest, 1] : [pictures, seconds];
	return {
		before: `${before}/${per}`,
		after: `${before * factor}/${per}`,
		afterPerSec: (before * factor) / per,
		hasRests,
	};
}

function filterOf({ skipped, count }: Part, rate: Rate): string {
	return [
		"setpts=PTS-STARTPTS",
		// What rests stays as it is until it moves: it doesn't flow for seconds.
		...(rate.hasRests ? [`fps=${rate.before}`] : []),
		// The last pictures would wait for further ones for ever.
		"tpad=stop=4:stop_mode=clone",
		// Dark shots differ less: nothing lies between the last picture of one and the first of the next.
		`minterpolate=fps=${rate.after}:mi_mode=mci:scd_threshold=5`,
		`trim=start_frame=${skipped}:end_frame=${skipped + count}`,
		"setpts=PTS-STARTPTS",
	].join(",");
}

/** Cuts at pictures, each part with some of its neighbours' around it. */
function partsOf(
	{ times, endSec }: Film,
	{ afterPerSec }: Rate,
	most: number,
): Part[] {
	const at = (picture: number) => times[picture] ?? endSec;
	const newBefore = (picture: number) =>
		Math.round((at(picture) - at(0)) * afterPerSec);
	const all = times.length;
	const parts = Math.max(1, Math.floor(Math.min(most, all / shortestPart)));
	return Array.from({ length: parts }, (_, index) => {
		const first = Math.floor((all * index) / parts);
		const next = Math.floor((all * (index + 1)) / parts);
		const from = Math.max(0, first - neighbours);
		// Between two pictures: no rounding decides which one comes first.
		const seekSec = from && (at(from - 1) + at(from)) / 2;
		return {
			seekSec,
			readSec: at(Math.min(all, next + neighbours)) - seekSec,
			skipped: newBefore(first) - newBefore(from),
			count: newBefore(next) - newBefore(first),
		};
	});
}
