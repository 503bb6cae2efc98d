import { ThumbnailReader } from "../engine/thumbnails/thumbnailReader.ts";
import type { Bench } from "./bench.ts";

// The waveform of an hour of sound, against FFmpeg decoding it to nothing.

export default async function (bench: Bench) {
	const made = await bench.ffmpeg(
		"-f lavfi -i anoisesrc=d=3600:c=pink:r=44100:a=0.3 -af tremolo=f=0.2:d=0.9 -ac 2 -b:a 128k hour.m4a",
	);
	if (made === undefined) return bench.skip("waveform", "no ffmpeg");
	const file = new File(
		[await (await fetch(bench.url("hour.m4a"))).blob()],
		"hour.m4a",
	);
	const reader = new ThumbnailReader(async () => file);
	const times: number[] = [];
	const plain: number[] = [];
	// In turns, because the speed of a machine drifts.
	for (let run = 0; run < 3; run++) {
		plain.push((await bench.ffmpeg("-i hour.m4a -f null -")) as number);
		const began = performance.now();
		await reader.soundLevels("hour.m4a", 50);
		times.push(performance.now() - began);
	}
	bench.report("waveform", Math.min(...times), "ms");
	bench.report(
		"waveform.againstFfmpeg",
		Math.min(...times) / Math.min(...plain),
		"×",
	);
}
