import { readingOnly } from "./ffmpeg.ts";
import { ProgramError, runProgram, type Surroundings } from "./runProgram.ts";

export interface Photo {
	path: string;
	width: number;
	height: number;
}

/** More than any phone takes, and what memory holds several times. */
const mostPixels = 120_000_000;

export async function openPhoto(
	path: string,
	surroundings: Surroundings,
): Promise<Photo> {
	let size: number[] = [];
	await runProgram(
		[
			...(["ffprobe", "-v", "error", "-of", "csv=p=0"] as const),
			...["-select_streams", "v:0", "-show_entries", "stream=width,height"],
			...[...readingOnly("photo"), path],
		],
		surroundings,
		(line) => {
			size = line.split(",").map(Number);
		},
	);
	const [width = 0, height = 0] = size;
	if (!(width * height > 0 && width * height <= mostPixels))
		throw new ProgramError("There is no photo in it, or one that is too large");
	return { path, width, height };
}
