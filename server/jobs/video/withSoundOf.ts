import { ffmpeg } from "../ffmpeg.ts";
import type { Film } from "../openFilm.ts";
import { ProgramError } from "../runProgram.ts";
import type { OpenJob } from "../work.ts";

/** Joins new pictures with the sound that the film had, and makes both the job's output. */
export async function withSoundOf(
	job: Pick<OpenJob, "folder" | "signal" | "niceness" | "output"> & {
		files: { video: Film };
	},
	pictures: string,
): Promise<void> {
	const { video } = job.files;
	const join = (sound: readonly string[]) =>
		ffmpeg(job, [
			...["-itsoffset", (video.times[0] ?? 0).toFixed(6), "-i", pictures],
			...["-i", video.path, "-map", "0:v", "-map", `1:a:${video.sound}?`],
			...["-c:v", "copy", ...sound, "-movflags", "+faststart", job.output],
		]);
	try {
		await join(["-c:a", "copy"]);
	} catch (error) {
		// Not every kind of sound fits into such a file.
		if (!(error instanceof ProgramError)) throw error;
		await join(["-c:a", "aac", "-b:a", "192k"]);
	}
}
