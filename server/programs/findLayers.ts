// Takes the photo in this folder apart: what it is about, and all that is behind it, as if
// nothing stood in front. Pictures are plain pixels here, of four bytes each; models get
// theirs small, in files that are called by their sides.
import { readFileSync, writeFileSync } from "node:fs";
import { Tensor } from "onnxruntime-web";
import { fillHole } from "../../engine/fill/fillHole.ts";
import type { Raster } from "../../engine/fill/raster.ts";
import { boxBlur } from "../../engine/mask/boxBlur.ts";
import { clearSubject } from "../../engine/mask/clearSubject.ts";
import { colorsOf } from "../../engine/mask/colors.ts";
import { type RoughMask, refinePixels } from "../../engine/mask/refineMask.ts";
import { planesOf } from "../../engine/models/colorPlanes.ts";
import type { ModelType } from "../../engine/models/modelFiles.ts";
import { withPeople } from "../../engine/models/withPeople.ts";
import { openModel } from "./parts/openModel.ts";

/** What is around the subject's edge has its colours, too. */
const edgeShare = 1 / 150;

const [width = 0, height = 0] = process.argv.slice(2).map(Number);
const photo = readPixels("photo", width, height);
const colors = colorsOf(photo);
const found = await findSubject();
const opacity = refinePixels(photo, colors, clearSubject(found) ?? found);

const near = { ...photo, data: photo.data.slice() };
for (const [pixel, share] of opacity.entries())
	near.data[pixel * 4 + 3] = share;
writeFileSync("near", near.data);

const covered = Float32Array.from(opacity, (share) => (share > 10 ? 1 : 0));
const edge = Math.round(Math.max(width, height) * edgeShare);
const around = boxBlur(covered, width, height, edge);
fillHole(
	photo,
	Uint8Array.from(around, (share) => (share > 1e-3 ? 1 : 0)),
);
writeFileSync("far", photo.data);
// The models' threads would wait for more.
process.exit();

async function findSubject(): Promise<RoughMask> {
	const subject = planesOf(readPixels("320", 320, 320), 320);
	const { red, green, blue } = colorsOf(readPixels("256", 256, 256));
	const people = Float32Array.from([...red, ...green, ...blue]);
	return withPeople(
		await ask("onnxSubject", subject),
		await ask("onnxSelfieSegmenter", people),
	);
}

async function ask(model: ModelType, planes: Float32Array): Promise<RoughMask> {
	const session = await openModel(model);
	const side = Math.sqrt(planes.length / 3);
	const [input, output] = [session.inputNames[0], session.outputNames[0]];
	const answers = await session.run({
		[input as string]: new Tensor("float32", planes, [1, 3, side, side]),
	});
	const shares = answers[output as string]?.data as Float32Array;
	return { width: side, height: side, shares };
}

function readPixels(file: string, width: number, height: number): Raster {
	return { width, height, data: new Uint8ClampedArray(readFileSync(file)) };
}
