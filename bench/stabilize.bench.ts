/*
 * Times the search for a shaky film's camera path against ffmpeg's two stabilizing passes. ffmpeg
 * makes one film, which is copied into the local files, because findCameraPath takes a path there.
 * Both sides then take turns for some rounds, and their medians and the ratio of these are
 * reported.
 */
import { findCameraPath } from "../src/editor/video/clipJobs/byPhone/cameraPath.ts";
import {
	loadLocalFiles,
	writeLocalFile,
} from "../src/platform/files/localFiles.ts";
import type { Bench } from "./bench.ts";
import { median } from "./median.ts";

// Making a shaky film steady, against ffmpeg's two passes over the same one.

const rounds = 3;
const seconds = 15;
/**
 * The cut-out wanders within a larger picture: across from 15 to 145 of 160 spare pixels, down
 * from 3 to 87 of 90, so it never leaves the picture.
 */
const shaky = `-f lavfi -i testsrc2=s=1440x810:r=30:d=${seconds},noise=alls=6:allf=t,crop=1280:720:80+40*sin(11*t)+25*sin(31*t):45+30*sin(13*t)+12*sin(37*t)`;
const encoding =
	"-c:v libx264 -preset veryfast -b:v 8M -g 60 -pix_fmt yuv420p in.mp4";
const passes = [
	"-i in.mp4 -vf vidstabdetect=shakiness=6:accuracy=2:stepsize=15:result=in.trf -f null /dev/null",
	"-i in.mp4 -vf vidstabtransform=smoothing=18:crop=black:optzoom=2:input=in.trf -c:v libx264 -preset ultrafast -crf 23 -pix_fmt yuv420p -movflags +faststart out.mp4",
];

export default async function (bench: Bench) {
	await bench.ffmpeg([...shaky.split(" "), ...encoding.split(" ")]);
	await loadLocalFiles();
	const film = await (await fetch(bench.url("in.mp4"))).blob();
	await writeLocalFile("projects/bench/in.mp4", film);
	const { signal } = new AbortController();
	const control = { signal, onProgress() {}, onHandedOver() {} };
	const ours: number[] = [];
	const native: number[] = [];
	for (let round = 0; round < rounds; round++) {
		let taken = 0;
		// In this order, because the second pass reads the in.trf that the first writes.
		for (const pass of passes) taken += await bench.ffmpeg(pass);
		native.push(taken);
		const began = performance.now();
		await findCameraPath("projects/bench/in.mp4", seconds, control);
		ours.push(performance.now() - began);
	}
	bench.report("stabilize.ours", median(ours), "ms");
	bench.report("stabilize.ffmpeg", median(native), "ms");
	bench.report("stabilize", median(ours) / median(native), "×");
}
