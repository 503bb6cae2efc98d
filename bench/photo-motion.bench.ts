/*
 * Turns one photo into a zooming film with the motion engine and with ffmpeg, in turns, and
 * reports both medians and their ratio. Reading the photo and working out its depths happen once,
 * before any clock starts.
 */
import { depthsOf } from "../engine/motion/depths.ts";
import { motionEngine } from "../src/native/motionEngine.ts";
import { loadLocalFiles } from "../src/platform/files/localFiles.ts";
import type { Bench } from "./bench.ts";
import { median } from "./median.ts";

// The film of a photo, 5 seconds at 720p, against ffmpeg's `zoompan` of the same length.

const rounds = 5;
/**
 * 150 frames at 30 per second are the 5 seconds; the zoom grows from 1 to nearly 1.2.
 */
const zoom =
	"-i photo.jpg -vf zoompan=z=1+0.2*on/150:d=150:s=1280x720:fps=30 -c:v libx264 -pix_fmt yuv420p zoom.mp4";

export default async function (bench: Bench) {
	await bench.ffmpeg(
		"-f lavfi -i mandelbrot=s=1920x1080 -frames:v 1 -q:v 3 photo.jpg",
	);
	await loadLocalFiles();
	const file = await (await fetch(bench.url("photo.jpg"))).blob();
	const photo = await motionEngine.calls.read(file);
	const half = { width: 2, height: 1, shares: new Float32Array([0, 1]) };
	const depths = depthsOf(photo, half);
	const ours: number[] = [];
	const native: number[] = [];
	for (let round = 0; round < rounds; round++) {
		native.push(await bench.ffmpeg(zoom));
		// Each film gets its own bitmap, so `photo` is still there for the next round whatever
		// becomes of the copy.
		const copy = await createImageBitmap(photo);
		const began = performance.now();
		await motionEngine.calls.film(
			copy,
			depths,
			"zoom_in",
			"projects/bench/zoom.mp4",
			() => {},
		);
		ours.push(performance.now() - began);
	}
	bench.report("photo-motion.ours", median(ours), "ms");
	bench.report("photo-motion.ffmpeg", median(native), "ms");
	bench.report("photo-motion", median(ours) / median(native), "×");
}
