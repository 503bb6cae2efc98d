import { readingOnly } from "./ffmpeg.ts";
import { ProgramError, runProgram, type Surroundings } from "./runProgram.ts";

export interface Photo {
	path: string;
	/** As it is seen and as FFmpeg reads it: cameras are held upright, too. */
	width: number;
	height: number;
}

/** More than any phone takes, and what memory holds several times. */
const mostPixels = 120_000_000;

export async function openPhoto(
	path: string,
	surroundings: Surroundings,
): Promise<Photo> {
	const about: Record<string, string> = {};
	const shown = "stream=width,height:frame_side_data=rotation";
	await runProgram(
		[
			...(["ffprobe", "-v", "error", "-of", "compact"] as const),
			...["-max_pixels", String(mostPixels), "-select_streams", "v:0"],
			// How it was held stands beside its pixels.
			...["-read_intervals", "%+#1", "-show_entries", shown],
			...[...readingOnly("photo"), path],
		],
		surroundings,
		(line) => {
			for (const [, name = "", value = ""] of line.matchAll(/(\w+)=(-?\d+)/g))
				about[name] = value;
		},
	);
	const sides = [Number(about.width), Number(about.height)];
	const isTurned = Number(about.rotation ?? 0) % 180 !== 0;
	const [width = 0, height = 0] = isTurned ? sides.toReversed() : sides;
	if (!(width * height > 0 && width * height <= mostPixels))
		throw new ProgramError("There is no photo in it, or one that is too large");
	return { path, width, height };
}
