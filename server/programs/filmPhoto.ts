// Films the photo in this folder as a camera sees it that moves before it: what the photo is
// about goes further than what is behind it. The photo is there as plain pixels, and small for
// the models, in files that are called by their sides. Tells how many pictures are made.
import { spawn } from "node:child_process";
import { once } from "node:events";
import { readFileSync } from "node:fs";
import { Tensor } from "onnxruntime-web";
import { colorsOf } from "../../engine/mask/colors.ts";
import { clearSubject } from "../../engine/mask/parts/clearSubject.ts";
import type { RoughMask } from "../../engine/mask/roughMask.ts";
import type { ModelType } from "../../engine/models/modelFiles.ts";
import { planesOf } from "../../engine/models/pictures/colorPlanes.ts";
import {
	areSubject,
	withPeople,
} from "../../engine/models/subject/withPeople.ts";
import { type CameraWay, viewOf } from "../../engine/motion/cameraWay.ts";
import { depthsOf } from "../../engine/motion/depths.ts";
import {
	filmRate,
	filmSizeOf,
	pictureCount,
} from "../../engine/motion/film.ts";
import { MovingPlanes } from "../../engine/motion/movingPlanes.ts";
import { openModel } from "./parts/openModel.ts";

/**
 * Arguments come in this order: the camera's way, the film's file, then the photo's width and
 * height.
 */
const [way, output = "", ...sides] = process.argv.slice(2);
const [width = 0, height = 0] = sides.map(Number);
const photo = { width, height, data: readFileSync("photo") };
const film = filmSizeOf(photo);
const found = await findSubject();
const depths = depthsOf(photo, clearSubject(found));
const moving = new MovingPlanes(photo, depths, film);

const encoder = spawn(
	"ffmpeg",
	[
		...["-v", "error", "-y", "-f", "rawvideo", "-pix_fmt", "yuv420p"],
		...["-s", `${film.width}x${film.height}`, "-r", String(filmRate)],
		...["-i", "-", "-c:v", "libx264", "-preset", "veryfast", "-crf", "18"],
		...["-colorspace", "bt709", "-color_primaries", "bt709"],
		...["-color_trc", "bt709", "-movflags", "+faststart", output],
	],
	{ stdio: ["pipe", "ignore", "inherit"] },
);
/**
 * Listens before any picture is sent, because `once` would miss a close that had already happened.
 */
const end = once(encoder, "close");
for (let at = 0; at < pictureCount; at++) {
	// In yuv420p, brightness has a byte for each pixel and the two colour planes a quarter of that
	// each: 1280 × 720 makes 1,382,400 bytes. Each picture needs its own array, since the one
	// before may still wait in the pipe and would be drawn over.
	const planes = new Uint8Array((film.width * film.height * 3) / 2);
	// Dividing by one less than the count lets the way run from exactly 0 to exactly 1: five
	// pictures would stand at 0, 0.25, 0.5, 0.75 and 1.
	moving.draw(viewOf(way as CameraWay, at / (pictureCount - 1)), planes);
	// Waits while the encoder is behind; otherwise the raw pictures would pile up in memory.
	if (!encoder.stdin.write(planes)) await once(encoder.stdin, "drain");
	console.log(at + 1);
}
// The encoder completes the film only when its input ends, so this has to come before waiting for
// it.
encoder.stdin.end();
const [code] = await end;
// The models' threads would wait for more.
process.exit(code);

async function findSubject(): Promise<RoughMask> {
	const subject = planesOf(readPixels("320", 320), 320);
	const { red, green, blue } = colorsOf(readPixels("256", 256));
	const seen = await ask("onnxSubject", subject);
	const people = await ask(
		"onnxSelfieSegmenter",
		Float32Array.from([...red, ...green, ...blue]),
	);
	return withPeople(seen, people, areSubject(people, seen));
}

async function ask(type: ModelType, planes: Float32Array): Promise<RoughMask> {
	const model = await openModel(type);
	// Three square planes lie behind one another, so the side follows from the length: 307,200 / 3
	// = 102,400, whose root is 320.
	const side = Math.sqrt(planes.length / 3);
	const [input, output] = [model.inputNames[0], model.outputNames[0]];
	const answers = await model.run({
		[input as string]: new Tensor("float32", planes, [1, 3, side, side]),
	});
	const shares = answers[output as string]?.data as Float32Array;
	return { width: side, height: side, shares };
}

function readPixels(file: string, side: number) {
	const data = new Uint8ClampedArray(readFileSync(file));
	return { width: side, height: side, data };
}
