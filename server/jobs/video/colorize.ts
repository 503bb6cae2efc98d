/*
 * Colours a film by having a model film it anew, then joins the old brightness with the new
 * colours before withSoundOf adds the sound.
 */
import { ffmpeg } from "../ffmpeg.ts";
import { filmAnew, newRateOf } from "../service/filmAnew.ts";
import type { Work } from "../work.ts";
import { withSoundOf } from "./withSoundOf.ts";

const wish =
	"The same film in colour, as if it had been shot so: natural skin, hair, clothes, plants and sky. Nothing else changes or moves in another way.";

/** Takes only the colours of what a model films: light and details stay those of the film. */
export const workByService: Work<"/video/colorize"> = async (job) => {
	const { video } = job.files;
	const anew = await filmAnew(job, wish);
	// Planes are merged picture by picture, so the light is brought to the new rate. Sides become
	// even, 321 by 181 giving 320 by 180, as yuv420p halves them for colours.
	const light = `fps=${newRateOf(video)},crop=trunc(iw/2)*2:trunc(ih/2)*2`;
	const plain = "setpts=PTS-STARTPTS,format=yuv420p";
	await ffmpeg(job, [
		...["-i", video.path, "-i", anew, "-filter_complex"],
		`[0:V:0]${light},${plain},extractplanes=y[y];[1:V:0]${plain},extractplanes=u+v[u][v];[y][u][v]mergeplanes=0x001020:yuv420p`,
		...["-c:v", "libx264", "-preset", "fast", "-crf", "18", "coloured.mp4"],
	]);
	await withSoundOf(job, "coloured.mp4");
};
