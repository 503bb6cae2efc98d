import {
	loadLocalFiles,
	writeLocalFile,
} from "../src/platform/files/localFiles.ts";
import type { Bench } from "./bench.ts";

// The waveform of an hour of sound, against FFmpeg decoding it to nothing.

export default async function (bench: Bench) {
	await bench.ffmpeg(
		"-f lavfi -i anoisesrc=d=3600:c=pink:r=44100:a=0.3 -af tremolo=f=0.2:d=0.9 -ac 2 -b:a 128k hour.m4a",
	);
	const sound = await (await fetch(bench.url("hour.m4a"))).blob();
	await loadLocalFiles();
	const { waveforms } = await import("../src/native/waveforms.ts");
	const ours: number[] = [];
	const plain: number[] = [];
	// In turns, because the speed of a machine drifts.
	for (let run = 0; run < 3; run++) {
		plain.push(await bench.ffmpeg("-i hour.m4a -f null -"));
		const path = `projects/bench/${run}.m4a`;
		await writeLocalFile(path, sound);
		const began = performance.now();
		await waveforms.of(path).peak;
		ours.push(performance.now() - began);
	}
	bench.report("waveform", Math.min(...ours), "ms");
	bench.report(
		"waveform.againstFfmpeg",
		Math.min(...ours) / Math.min(...plain),
		"×",
	);
}
