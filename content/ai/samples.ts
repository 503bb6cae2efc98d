import { liftSubject } from "../../engine/mask/lift/liftSubject.ts";
import { drawMask } from "../../engine/mask/maskPicture.ts";
import { expression } from "../../engine/photo/retouch/face/expression.ts";
import { withSubject } from "../../src/ai/motion/movablePhoto.ts";
import { modelEngine } from "../../src/native/modelEngine.ts";
import { loadLocalFiles } from "../../src/platform/files/localFiles.ts";

/** Left, top, width and height, as shares of a photo's height. */
type Part = readonly [number, number, number, number];

const whole: Part = [0, 0, 1, 1];
const facePart: Part = [0.27, 0.04, 0.34, 0.34];

/** A part of a photo, so many pixels high. */
async function partOf(
	name: string,
	[left, top, width, height]: Part,
	pixels: number,
): Promise<OffscreenCanvas> {
	const photo = await createImageBitmap(
		await (await fetch(`/photos/${name}`)).blob(),
	);
	const canvas = canvasOf((pixels * width) / height, pixels);
	const scale = pixels / (height * photo.height);
	const context = contextOf(canvas);
	context.scale(scale, scale);
	context.drawImage(photo, -left * photo.height, -top * photo.height);
	return canvas;
}

const canvasOf = (width: number, height: number) =>
	new OffscreenCanvas(Math.round(width), Math.round(height));

function contextOf(canvas: OffscreenCanvas) {
	const context = canvas.getContext("2d") as OffscreenCanvasRenderingContext2D;
	context.imageSmoothingQuality = "high";
	return context;
}

/** What a photo is about, with nothing behind it. */
async function subjectOf(photo: OffscreenCanvas): Promise<OffscreenCanvas> {
	const mask = await modelEngine.calls.cutOut(await createImageBitmap(photo));
	if (!mask) throw new Error("Nothing stands out.");
	const subject = await liftSubject(
		await createImageBitmap(photo),
		drawMask(mask),
	);
	const canvas = canvasOf(photo.width, photo.height);
	contextOf(canvas).drawImage(subject, 0, 0);
	return canvas;
}

function smaller(picture: OffscreenCanvas, height: number): OffscreenCanvas {
	const canvas = canvasOf((picture.width * height) / picture.height, height);
	contextOf(canvas).drawImage(picture, 0, 0, canvas.width, canvas.height);
	return canvas;
}

async function depthsOf(photo: OffscreenCanvas): Promise<OffscreenCanvas> {
	const picture = await createImageBitmap(photo);
	const { depths } = await withSubject({
		picture,
		depths: { width: 1, height: 1, values: new Float32Array(1) },
	});
	const canvas = canvasOf(depths.width, depths.height);
	const pixels = new ImageData(depths.width, depths.height);
	for (const [at, near] of depths.values.entries())
		pixels.data.set([255 * near, 255 * near, 255 * near, 255], at * 4);
	contextOf(canvas).putImageData(pixels, 0, 0);
	return canvas;
}

/** The same face on another day. */
async function sadly(photo: OffscreenCanvas): Promise<OffscreenCanvas> {
	const picture = await createImageBitmap(photo);
	const [face] = await modelEngine.calls.findFaces(
		await createImageBitmap(photo),
	);
	if (!face) throw new Error("There is no face.");
	const options = { mesh: face.points, expression: "sad", value: 100 } as const;
	const noFile = () => Promise.reject(new Error("A face needs no file."));
	const sad = await expression(picture, options, noFile, false);
	const canvas = canvasOf(photo.width, photo.height);
	contextOf(canvas).drawImage(sad, 0, 0);
	return canvas;
}

/** All of them, by the names of their files. */
export async function makeSamples(): Promise<Record<string, Uint8Array>> {
	await loadLocalFiles();
	const meadow = await partOf("dandelion", [0.12, 0, 0.8, 1], 1200);
	const dog = await partOf("dog", whole, 512);
	const parrot = await partOf("parrot", whole, 512);
	const face = await partOf("face", facePart, 440);
	const tile = 240;
	const made = {
		"motion.webp": meadow,
		"motionDepths.png": await depthsOf(meadow),
		"dog.webp": smaller(dog, tile),
		"dogAlone.webp": smaller(await subjectOf(dog), tile),
		"sad.webp": smaller(await sadly(face), tile),
		"smile.webp": face,
		"flower.webp": await partOf("sunflower", whole, 512),
		"parrot.webp": smaller(parrot, tile),
		"parrotAlone.webp": smaller(await subjectOf(parrot), tile),
	};
	const files = Object.entries(made).map(async ([name, canvas]) => {
		const type = name.endsWith("png") ? "image/png" : "image/webp";
		const blob = await canvas.convertToBlob({ type, quality: 0.82 });
		return [name, new Uint8Array(await blob.arrayBuffer())] as const;
	});
	return Object.fromEntries(await Promise.all(files));
}
