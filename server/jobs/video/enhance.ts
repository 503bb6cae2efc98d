import { readFile } from "node:fs/promises";
import { join } from "node:path";
import { ffmpeg } from "../ffmpeg.ts";
import type { OpenJob, Work } from "../work.ts";
import { withSoundOf } from "./withSoundOf.ts";

/** Films with a longer short side are large enough. */
const smallSide = 540;
/** Noise is told from the rest by earlier pictures; the first ones get their next ones as such. */
const lead = 6;
const looks = 12;
const side = 192;
/** What is lighter than black and darker than white, as films store it. */
const [darkest, lightest] = [24, 227];

/** Clears a film as much as it needs, and keeps its length, its rate and its sound. */
export const work: Work<"/video/enhance"> = async (job) => {
	const { video } = job.files;
	const { noise, light } = await lookAt(job);
	const isSmall = Math.min(video.width, video.height) <= smallSide;
	const all = video.times.length;
	await ffmpeg(
		job,
		[
			...["-i", video.path, "-map", "0:V:0", "-fps_mode", "passthrough"],
			// Phones film at uneven times; they stay to the thousandth.
			...["-enc_time_base", "-1", "-video_track_timescale", "90000"],
			...["-vf", filterOf(noise, light, isSmall, Math.min(all, lead))],
			...["-c:v", "libx264", "-preset", "veryfast", "-crf", "18"],
			...["-pix_fmt", "yuv420p", "pictures.mp4"],
		],
		(made) => job.onProgress((0.97 * made) / all),
	);
	await withSoundOf(job, "pictures.mp4");
};

function filterOf(
	noise: number,
	light: number,
	isSmall: boolean,
	led: number,
): string {
	const steps: string[] = ["format=yuv420p"];
	// Dark pictures come up to where most are, and keep their black; their noise comes along.
	const lift = Math.min(2, Math.max(1, Math.log(light) / Math.log(0.36)));
	const grain = noise * lift;
	// Clean pictures have nothing to lose but their details.
	if (grain > 1.2) {
		const still = Math.min(30, 3.5 * grain);
		const near = Math.min(8, 1.1 * grain);
		// Colours that move would leave a trail.
		const strengths = [near, near * lift * lift, still, 0.6 * still];
		steps.push(
			`split[first][all];[first]trim=end_frame=${led},reverse[lead];[lead][all]concat`,
			`hqdn3d=${strengths.map((each) => each.toFixed(2)).join(":")}`,
			`trim=start_frame=${led}`,
		);
	}
	if (lift > 1.1) {
		const gamma = (1 / lift).toFixed(3);
		const lit = `16+219*pow(clip((val-16)/219\\,0\\,1)\\,${gamma})`;
		const saturation = (0.7 + 0.3 * lift).toFixed(2);
		steps.push(`lutyuv=y=${lit}`, `eq=saturation=${saturation}`);
	}
	if (isSmall) steps.push("scale=iw*2:ih*2:flags=lanczos");
	steps.push(
		"setpts=PTS-STARTPTS",
		"crop=trunc(iw/2)*2:trunc(ih/2)*2",
		"cas=0.45",
	);
	return steps.join(",");
}

/** How noisy a film is, as a standard deviation, and how light, from 0 to 1. */
async function lookAt(
	job: OpenJob<"/video/enhance">,
): Promise<{ noise: number; light: number }> {
	const { video } = job.files;
	// Those that need no others take next to no time; phones write one a second.
	const step = Math.max(1, Math.floor(video.seconds / looks));
	await ffmpeg(job, [
		...["-skip_frame", "nokey", "-i", video.path, "-map", "0:V:0"],
		"-vf",
		`select=not(mod(n\\,${step})),split[a][b];[a]scale=${side}:${side},format=gray[all];[b]crop='min(iw,${side})':'min(ih,${side})',scale=${side}:${side}:flags=neighbor,format=gray[near];[all][near]vstack`,
		...["-fps_mode", "passthrough", "-f", "rawvideo", "looks.gray"],
	]);
	const pixels = await readFile(join(job.folder, "looks.gray"));
	const noises: number[] = [];
	let sum = 0;
	let count = 0;
	for (let at = 0; at < pixels.length; at += 2 * side * side) {
		const whole = pixels.subarray(at, at + side * side);
		for (const value of whole) sum += Math.max(0, value - 16) / 219;
		count += whole.length;
		noises.push(
			noiseIn(pixels.subarray(at + side * side, at + 2 * side * side)),
		);
	}
	noises.sort((a, b) => a - b);
	const noise = noises[noises.length >> 1] ?? 0;
	return { noise, light: Math.min(0.9, Math.max(0.02, sum / count)) };
}

/** By what is left of a picture without its slopes and edges; a quarter of its places are flat. */
function noiseIn(picture: Uint8Array): number {
	const rests: number[] = [];
	const at = (x: number, y: number) => picture[y * side + x] as number;
	for (let y = 1; y < side - 1; y += 2)
		for (let x = 1; x < side - 1; x += 2) {
			// Black and white cut noise off.
			if (at(x, y) < darkest || at(x, y) > lightest) continue;
			rests.push(
				Math.abs(
					at(x - 1, y - 1) +
						at(x + 1, y - 1) +
						at(x - 1, y + 1) +
						at(x + 1, y + 1) -
						2 * (at(x, y - 1) + at(x - 1, y) + at(x + 1, y) + at(x, y + 1)) +
						4 * at(x, y),
				),
			);
		}
	rests.sort((a, b) => a - b);
	return (rests[rests.length >> 2] ?? 0) / (0.3186 * 6);
}
