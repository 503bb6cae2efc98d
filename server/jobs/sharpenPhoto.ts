import { readFile } from "node:fs/promises";
import { availableParallelism } from "node:os";
import { join } from "node:path";
import { ffmpeg } from "./ffmpeg.ts";
import type { Photo } from "./openPhoto.ts";
import { runOwnProgram } from "./runProgram.ts";
import type { OpenJob } from "./work.ts";

type PhotoJob = Omit<OpenJob, "files" | "options">;

/** Screens show no more of a photo than this. Larger ones keep their size. */
const mostPixels = 3840 * 2160;
const mostGrowth = 4;
/** The model looks at no more; what it hasn't seen comes back out of the photo itself. */
const mostSeen = 1_500_000;
const bytesPerThread = 300_000_000;

/**
 * Makes a photo sharper, and a small one larger. FFmpeg reads it by `source`, whatever has been
 * done to it before.
 */
export async function sharpenPhoto(
	job: PhotoJob,
	{ path, width, height }: Photo,
	source: readonly string[],
): Promise<void> {
	const pixels = width * height;
	const growth = Math.max(1, Math.sqrt(mostPixels / pixels));
	const sizeBy = (scale: number) =>
		[width, height].map((side) => Math.max(1, Math.round(side * scale)));
	const size = sizeBy(Math.min(mostGrowth, growth));
	const seen = sizeBy(Math.min(1, Math.sqrt(mostSeen / pixels)));
	const [isWhole] = await Promise.all([
		isOpaque(job, path),
		ffmpeg(job, [
			...source,
			...rawAs("photo", "rgb24", size),
			...rawAs("small", "rgb24", seen),
		]),
	]);
	const threads = Math.min(
		availableParallelism(),
		Math.max(1, Math.floor(job.memory / bytesPerThread)),
	);
	await runOwnProgram("sharpen", [...seen, ...size, threads], job, (line) =>
		job.onProgress(Number(line)),
	);
	await ffmpeg(job, [
		...[...rawFrom("photo", "rgb24", size), "-i", path, "-filter_complex"],
		// What says how its colours are meant comes from the photo itself, and so does what is see-through.
		`[1]scale=${size.join(":")},format=gbrap[own];[0]format=gbrap[new];
			[own][new]blend=c0_opacity=0:c1_opacity=0:c2_opacity=0:c3_opacity=1,
			format=${isWhole ? "yuvj444p" : "rgba"}`,
		// Phones have to fetch it: a PNG is ten times as large.
		...(isWhole ? ["-c:v", "mjpeg", "-q:v", "2"] : ["-c:v", "png"]),
		...["-frames:v", "1", job.output],
	]);
}

/** Whether nothing of a photo is see-through. */
async function isOpaque(job: PhotoJob, path: string): Promise<boolean> {
	const least = "lavfi.signalstats.YMIN";
	const filters = `format=rgba,alphaextract,signalstats,metadata=print:key=${least}:file=alpha`;
	await ffmpeg(job, [
		...["-i", path, "-vf", filters, "-frames:v", "1", "-f", "null", "-"],
	]);
	const found = await readFile(join(job.folder, "alpha"), "utf8");
	return found.includes(`${least}=255`);
}

/** Has FFmpeg write a picture as plain pixels. */
export const rawAs = (
	name: string,
	format: string,
	size: readonly number[],
) => [
	...["-vf", `scale=${size.join(":")}:flags=lanczos`, "-frames:v", "1"],
	...["-pix_fmt", format, "-f", "rawvideo", name],
];

/** Has it read them again. */
export const rawFrom = (
	name: string,
	format: string,
	size: readonly number[],
) => [
	...["-f", "rawvideo", "-pix_fmt", format, "-s", size.join("x")],
	...["-i", name],
];
