import { secondsOfWork } from "../../protocol/jobs.ts";
import { readingOnly } from "./ffmpeg.ts";
import { heardSound } from "./heardSound.ts";
import { ProgramError, runProgram, type Surroundings } from "./runProgram.ts";

export interface Film {
	path: string;
	width: number;
	height: number;
	/** Pictures a second as a fraction: 29.97 are 30000/1001. */
	rate: readonly [pictures: number, seconds: number];
	/** When each picture is shown, in order, from the film's start on. */
	times: readonly number[];
	/** When the last one ends. */
	endSec: number;
	/** From the first picture on. */
	lengthSec: number;
	/** How much there is to work on, whatever its times say. */
	seconds: number;
	/** The place of the one that is heard among its sounds. */
	sound: number;
}

const mostPictures = 1_000_000;
/** Larger ones than any phone films fill the memory. */
const mostPixels = 7680 * 4320;
/** To look into a film decodes some of it. Some codecs fill up the sides. */
const mostDecoded = Math.ceil(1.1 * mostPixels);

/** Looks up when a film shows its pictures, without decoding them. */
export async function openFilm(
	path: string,
	surroundings: Surroundings,
): Promise<Film> {
	const shown = [
		"packet=pts_time,flags",
		"stream=width,height,avg_frame_rate",
		"format=start_time",
	];
	const times: number[] = [];
	let film: Record<string, string> = {};
	await runProgram(
		[
			...(["ffprobe", "-v", "error", "-of", "compact"] as const),
			...["-max_pixels", String(mostDecoded)],
			...["-select_streams", "V:0", "-show_entries", shown.join(":")],
			...[...readingOnly("film"), path],
		],
		surroundings,
		(line) => {
			const [kind, ...fields] = line.split("|");
			const values = Object.fromEntries(
				fields.map((field) => field.split("=")),
			);
			if (kind !== "packet") film = { ...film, ...values };
			// Some are only there to decode others.
			else if (!values.flags.includes("D") && times.length <= mostPictures)
				times.push(Number(values.pts_time));
		},
	);
	const began = Number(film.start_time) || 0;
	const shownAt = times
		.filter(Number.isFinite)
		.map((time) => time - began)
		.sort((a, b) => a - b);
	const [first = 0, last = 0] = [shownAt[0], shownAt.at(-1)];
	const [width, height] = [Number(film.width), Number(film.height)];
	const isPossible =
		last > first &&
		times.length <= mostPictures &&
		width * height <= mostPixels;
	if (!isPossible) throw new ProgramError("There is no film in it");
	const rate = rateOf(
		film.avg_frame_rate,
		(shownAt.length - 1) / (last - first),
	);
	const endSec = last + rate[1] / rate[0];
	const lengthSec = endSec - first;
	return {
		path,
		width,
		height,
		rate,
		times: shownAt,
		endSec,
		lengthSec,
		seconds: secondsOfWork(lengthSec, shownAt.length),
		sound: await heardSound(path, surroundings),
	};
}

/** What the film says, unless its pictures tell otherwise. */
function rateOf(said: string | undefined, counted: number): Film["rate"] {
	const [pictures = 0, seconds = 1] = String(said).split("/").map(Number);
	const isTrue = Math.abs(pictures / seconds / counted - 1) < 0.1;
	return isTrue
		? [pictures, seconds]
		: [Math.max(1, Math.round(counted * 1000)), 1000];
}
