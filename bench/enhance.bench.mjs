import { execFileSync } from "node:child_process";
import { mkdtempSync, readFileSync, rmSync } from "node:fs";
import { availableParallelism, tmpdir } from "node:os";
import { join } from "node:path";
import { env, InferenceSession, Tensor } from "onnxruntime-web";
import { unpackDebianPackages } from "../content/debianPackages.mjs";
import { debianPackage } from "../content/home/photos.mjs";
import { sharpenPhoto } from "../server/jobs/sharpenPhoto.ts";

// A photo of 2 megapixels made sharper and larger, against the same model run by itself: on all
// of the photo, tile by tile, with as many threads as there are cores, and nothing else done.

const [width, height] = [1732, 1155];
const side = 231;

export default async function ({ report }) {
	const packages = unpackDebianPackages([debianPackage]);
	const folder = mkdtempSync(join(tmpdir(), "enhance-"));
	try {
		const photo = "aitzgorri_by_Aitzol_Berasategi.jpg";
		const path = join(folder, "photo.png");
		execFileSync("ffmpeg", [
			...["-v", "error", "-i", join(packages, "usr/share/backgrounds", photo)],
			...["-vf", `scale=${width}:${height}`, path],
		]);
		const ours = await timed(() =>
			sharpenPhoto(
				{
					folder,
					niceness: 0,
					memory: 8e9,
					output: "result.png",
					signal: new AbortController().signal,
					onProgress() {},
				},
				{ path, width, height },
				["-i", path],
			),
		);
		const alone = await modelAlone(path);
		report("enhance-ms", ours, "ms");
		report("enhance", ours / alone, "x");
	} finally {
		rmSync(packages, { recursive: true });
		rmSync(folder, { recursive: true });
	}
}

async function modelAlone(path) {
	const raw = ["-f", "rawvideo", "-pix_fmt", "gbrp", "-"];
	const pixels = execFileSync("ffmpeg", ["-v", "error", "-i", path, ...raw], {
		maxBuffer: 1e8,
	});
	env.wasm.numThreads = availableParallelism();
	const file = "../content/shipped/assets/models/sharpen.onnx";
	const model = await InferenceSession.create(
		readFileSync(new URL(file, import.meta.url)),
	);
	return timed(async () => {
		for (let top = 0; top < height; top += side)
			for (let left = 0; left < width; left += side) {
				const [across, down] = [
					Math.min(side, width - left),
					Math.min(side, height - top),
				];
				const planes = new Float32Array(3 * across * down);
				for (let at = 0; at < planes.length; at++) {
					const plane = Math.floor(at / (across * down));
					const row = Math.floor(at / across) % down;
					const from = (plane * height + top + row) * width + left;
					planes[at] = pixels[from + (at % across)] / 255;
				}
				const data = new Tensor("float32", planes, [1, 3, down, across]);
				await model.run({ data });
			}
	});
}

async function timed(work) {
	const began = performance.now();
	await work();
	return performance.now() - began;
}
