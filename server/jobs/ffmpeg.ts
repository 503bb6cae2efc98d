import { writeFile } from "node:fs/promises";
import { join } from "node:path";
import type { Film } from "./openFilm.ts";
import type { Photo } from "./openPhoto.ts";
import type { Sound } from "./openSound.ts";
import { runProgram, type Surroundings } from "./runProgram.ts";

/** Those that are whole in one file: in any other, people could name files that are not theirs. */
const formats = {
	film: ["mov", "matroska", "mpegts"],
	photo: ["png_pipe", "jpeg_pipe", "webp_pipe"],
};

const reading = (allowed: readonly string[]) => [
	...["-protocol_whitelist", "file"],
	...["-format_whitelist", allowed.join(",")],
];

/** What FFmpeg and ffprobe need before they read something that people have sent. */
export const readingOnly = (kind: keyof typeof formats) =>
	reading(formats[kind]);

/** Nothing is ever taken for plain pixels that is not called so. Sounds are written here as WAV. */
const readingMedia = reading([
	...Object.values(formats).flat(),
	...["rawvideo", "wav"],
]);

interface Reading extends Surroundings {
	/** What the server has looked into. */
	files?: Readonly<Record<string, Film | Photo | Sound>>;
}

/** Films can grow on the way: they get no more memory than for what they said at first. */
function growingNoMore(path: string | undefined, { files = {} }: Reading) {
	const file = Object.values(files).find((file) => file.path === path);
	if (!file || !("width" in file)) return [];
	// Some codecs fill up the sides.
	const pixels = (file.width + 64) * (file.height + 64);
	return ["-max_pixels", String(pixels)];
}

/** Runs FFmpeg; `onPictures` hears how many are there. */
export function ffmpeg(
	surroundings: Reading,
	args: readonly string[],
	onPictures?: (pictures: number) => void,
): Promise<void> {
	const guarded = args.flatMap((arg, at) =>
		arg === "-i"
			? [...readingMedia, ...growingNoMore(args[at + 1], surroundings), arg]
			: arg,
	);
	return run(surroundings, guarded, onPictures);
}

/** Puts films that FFmpeg has made here one after the other, as they are, beside the sound of another. */
export async function joinFilms(
	surroundings: Reading,
	films: readonly string[],
	{ path, times, sound }: Film,
	to: string,
): Promise<void> {
	const list = `${to}.txt`;
	const lines = films.map((film) => `file '${film}'\n`);
	await writeFile(join(surroundings.folder, list), lines.join(""));
	await run(surroundings, [
		...["-itsoffset", (times[0] ?? 0).toFixed(6), "-f", "concat", "-i", list],
		...[...readingOnly("film"), ...growingNoMore(path, surroundings)],
		...["-i", path, "-map", "0:v", "-map", `1:a:${sound}?`],
		...["-c:v", "copy", "-c:a", "aac", "-b:a", "192k"],
		...["-movflags", "+faststart", to],
	]);
}

function run(
	surroundings: Surroundings,
	args: readonly string[],
	onPictures: (pictures: number) => void = () => {},
): Promise<void> {
	const quiet = ["-hide_banner", "-loglevel", "error", "-nostdin", "-y"];
	return runProgram(
		["ffmpeg", ...quiet, "-progress", "pipe:1", ...args],
		surroundings,
		(line) => {
			const [name, value] = line.split("=");
			if (name === "frame") onPictures(Number(value));
		},
	);
}
