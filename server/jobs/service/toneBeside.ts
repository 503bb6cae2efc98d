import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { ffmpeg } from "../ffmpeg.ts";
import type { Surroundings } from "../runProgram.ts";

/** Tones change slowly: more detail would be that of things. */
const side = 64;
/** So far from a place what is beside it still tells its tone. */
const reachPixels = 10;
/** What differs by more is not the same thing in another tone. */
const mostLevels = 40;

/**
 * Models give all of a picture another tone, if only a little: around a mask that would show as
 * an edge. Writes how much each place has to be lighter, from what may not have changed, as a
 * small picture for the blend mode "grainmerge". Gives how FFmpeg reads that.
 *
 * `painted` is the model's answer, and `whole` what makes it lie over "sent.png".
 */
export async function toneBeside(
	job: Surroundings,
	painted: string,
	whole: string,
): Promise<string[]> {
	const small = `scale=${side}:${side}:flags=area`;
	const raw = ["-f", "rawvideo", "-frames:v", "1"];
	await ffmpeg(job, [
		...["-i", join(job.folder, "sent.png"), "-i", painted],
		...["-i", join(job.folder, "kept.png")],
		...["-map", "0", "-vf", small, "-pix_fmt", "rgb24", ...raw, "sent.raw"],
		...["-map", "1", "-vf", `${whole},${small}`],
		...["-pix_fmt", "rgb24", ...raw, "painted.raw"],
		...["-map", "2", "-vf", `format=rgba,alphaextract,${small}`],
		...["-pix_fmt", "gray", ...raw, "kept.raw"],
	]);
	const read = (name: string) => readFile(join(job.folder, name));
	const [before, after, weights] = await Promise.all([
		read("sent.raw"),
		read("painted.raw"),
		read("kept.raw"),
	]);
	const tone = toneFrom(before, after, weights);
	await writeFile(join(job.folder, "tone.raw"), tone);
	const format = [
		"-f",
		"rawvideo",
		"-pix_fmt",
		"rgb24",
		"-s",
		`${side}x${side}`,
	];
	return [...format, "-i", join(job.folder, "tone.raw")];
}

function toneFrom(
	before: Uint8Array,
	after: Uint8Array,
	kept: Uint8Array,
): Uint8Array {
	const weights = Float32Array.from(kept, (value) => (value === 255 ? 1 : 0));
	const known = spread(weights);
	const tone = new Uint8Array(before.length);
	for (let channel = 0; channel < 3; channel++) {
		const differences = weights.map((weight, at) => {
			const place = at * 3 + channel;
			const apart = (before[place] as number) - (after[place] as number);
			return weight * Math.max(-mostLevels, Math.min(mostLevels, apart));
		});
		for (const [at, sum] of spread(differences).entries()) {
			const share = known[at] as number;
			tone[at * 3 + channel] = 128 + Math.round(share > 1e-4 ? sum / share : 0);
		}
	}
	return tone;
}

/** Lets each value reach its surroundings, first across and then down. */
function spread(values: Float32Array): Float32Array {
	const along = (from: Float32Array, step: number, other: number) => {
		const result = new Float32Array(from.length);
		for (let line = 0; line < side; line++)
			for (let to = 0; to < side; to++)
				for (let at = 0; at < side; at++) {
					const weight = Math.exp(-0.5 * ((to - at) / reachPixels) ** 2);
					const place = line * other + to * step;
					const value = from[line * other + at * step] as number;
					result[place] = (result[place] as number) + weight * value;
				}
		return result;
	};
	return along(along(values, 1, side), side, 1);
}
