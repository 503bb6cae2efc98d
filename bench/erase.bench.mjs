import { execFileSync } from "node:child_process";
import { rmSync } from "node:fs";
import { join } from "node:path";
import cv from "@techstark/opencv-js";
import { unpackDebianPackages } from "../content/debianPackages.mjs";
import { debianPackage } from "../content/home/photos.mjs";
import { builtModule } from "./builtModule.mjs";

// A hole of 3 % in photos of 12 megapixels, against OpenCV's `inpaint` on the same hole.
// `erase`: how much longer it takes. `erase-gain`: how much nearer it is to what was there.

const pixels = 12_000_000;
const holeShare = 0.03;
const photos = [
	"aitzgorri_by_Aitzol_Berasategi.jpg",
	"picosdeeuropa_by_Aitzol_Berasategi.jpg",
	"life_by_Aitzol_Berasategi.jpg",
	"sunset_by_Aitzol_Berasategi.jpg",
	"friends_by_Aitzol_Berasategi.jpg",
	"Wine_by_Jakkub_Mede.jpg",
];

export default async function ({ report }) {
	while (!cv.Mat) await new Promise((done) => setTimeout(done, 20));
	const { fillHole } = await builtModule("engine/fill/hole/fillHole.ts");
	const folder = unpackDebianPackages([debianPackage]);
	const results = [];
	try {
		for (const name of photos)
			results.push(
				compare(
					readPhoto(join(folder, "usr/share/backgrounds", name)),
					fillHole,
				),
			);
	} finally {
		rmSync(folder, { recursive: true });
	}
	const mean = (of) =>
		results.reduce((sum, result) => sum + of(result), 0) / results.length;
	const ms = mean(({ ours }) => ours.ms);
	report("erase-ms", ms, "ms");
	report("erase", ms / mean(({ theirs }) => theirs.ms), "x");
	report(
		"erase-psnr",
		mean(({ ours }) => ours.psnr),
		"dB",
	);
	report(
		"erase-gain",
		mean(({ ours, theirs }) => ours.psnr - theirs.psnr),
		"dB",
	);
}

function readPhoto(path) {
	const show = "-v error -select_streams v -show_entries stream=width,height";
	const probed = execFileSync("ffprobe", [
		...`${show} -of csv=p=0`.split(" "),
		path,
	]);
	const [from, to] = probed.toString().trim().split(",").map(Number);
	const scale = Math.sqrt(pixels / (from * to));
	const [width, height] = [Math.round(from * scale), Math.round(to * scale)];
	const data = execFileSync(
		"ffmpeg",
		[
			...["-v", "error", "-i", path, "-vf", `scale=${width}:${height}`],
			...["-f", "rawvideo", "-pix_fmt", "rgba", "-"],
		],
		{ maxBuffer: 2 * pixels * 4 },
	);
	return { width, height, data: new Uint8ClampedArray(data) };
}

function compare(photo, fillHole) {
	const { width, height, data } = photo;
	const radius = Math.sqrt((width * height * holeShare) / Math.PI);
	const [middleX, middleY] = [width * 0.35, height * 0.6];
	const hole = new Uint8Array(width * height);
	for (let at = 0; at < hole.length; at++)
		if (
			Math.hypot((at % width) - middleX, Math.floor(at / width) - middleY) <
			radius
		)
			hole[at] = 1;
	const holed = Uint8ClampedArray.from(data);
	for (let at = 0; at < hole.length; at++)
		if (hole[at]) holed.fill(0, at * 4, at * 4 + 3);
	const theirs = timed(() => inpaint({ ...photo, data: holed }, hole));
	const ours = timed(() => {
		fillHole({ ...photo, data: holed }, hole);
		return holed;
	});
	return {
		ours: { ms: ours.ms, psnr: psnr(ours.result, data, hole) },
		theirs: { ms: theirs.ms, psnr: psnr(theirs.result, data, hole) },
	};
}

function timed(work) {
	const began = performance.now();
	const result = work();
	return { ms: performance.now() - began, result };
}

function inpaint({ width, height, data }, hole) {
	const picture = cv.matFromArray(height, width, cv.CV_8UC4, data);
	const mask = cv.matFromArray(height, width, cv.CV_8UC1, hole);
	cv.cvtColor(picture, picture, cv.COLOR_RGBA2RGB);
	cv.inpaint(picture, mask, picture, 3, cv.INPAINT_TELEA);
	cv.cvtColor(picture, picture, cv.COLOR_RGB2RGBA);
	const result = Uint8ClampedArray.from(picture.data);
	picture.delete();
	mask.delete();
	return result;
}

function psnr(filled, truth, hole) {
	let sum = 0;
	let count = 0;
	for (let at = 0; at < hole.length; at++) {
		if (!hole[at]) continue;
		for (let part = at * 4; part < at * 4 + 3; part++)
			sum += (filled[part] - truth[part]) ** 2;
		count += 3;
	}
	return 10 * Math.log10((255 ** 2 * count) / sum);
}
