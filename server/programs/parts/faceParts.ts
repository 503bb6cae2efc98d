import { type InferenceSession, Tensor } from "onnxruntime-web";
import type { Raster } from "../../../engine/fill/raster.ts";
import type { DetectedFace } from "../../../engine/models/answers/detectedFace.ts";
import { facesAnswered } from "../../../engine/models/answers/facesAnswered.ts";
import { openModel } from "./openModel.ts";

/** How long the detector sees the picture: it overlooks faces that are small or very large. */
const looks = [128, 256, 512, 1024];
/** It only takes multiples of this. */
const grid = 32;
const leastCertainty = 0.5;
/** Each of its pixels is the mean of so many of the picture's, squared. */
const samples = 4;

/** In fractions of a face's width and height, from its middle. */
const parts = [
	{ name: "eyes, brows and glasses", x: 0, y: -0.18, width: 1.1, height: 0.44 },
	{ name: "nostrils and mouth", x: 0, y: 0.24, width: 0.6, height: 0.44 },
] as const;

/**
 * Where eyes, nostrils and mouths are: their lights and lids look like scratches and dust. Gives
 * the height of the face that a place belongs to, in pixels, and 0 elsewhere.
 */
export async function faceParts(
	picture: Raster,
): Promise<(x: number, y: number) => number> {
	const model = await openModel("onnxBlazeFace");
	const faces: DetectedFace[] = [];
	for (const side of looks) faces.push(...(await look(model, picture, side)));
	const faceAt = (x: number, y: number) =>
		faces.find(({ centre, width, height, angle }) => {
			const [right, down] = [x - centre.x, y - centre.y];
			const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
			const across = (right * cos + down * sin) / width;
			const along = (down * cos - right * sin) / height;
			return parts.some(
				(part) =>
					Math.abs(across - part.x) * 2 < part.width &&
					Math.abs(along - part.y) * 2 < part.height,
			);
		});
	return (x, y) => faceAt(x, y)?.height ?? 0;
}

async function look(model: InferenceSession, picture: Raster, side: number) {
	const scale = side / Math.max(picture.width, picture.height);
	const [width, height] = [picture.width, picture.height].map(
		(length) => Math.ceil((length * scale) / grid - 0.01) * grid,
	) as [number, number];
	const seen = new Tensor("float32", planesOf(picture, width, height, scale), [
		1,
		3,
		height,
		width,
	]);
	const answers = await model.run({ picture: seen });
	const found = Object.fromEntries(
		Object.entries(answers).map(([name, { data }]) => [
			name,
			data as Float32Array,
		]),
	);
	const size = { width, height };
	return facesAnswered(found, size, scale, leastCertainty, (x, y) => ({
		x: (x * width) / scale,
		y: (y * height) / scale,
	}));
}

/** From -1 to 1, black beyond the picture. */
function planesOf(
	{ data, ...size }: Raster,
	width: number,
	height: number,
	scale: number,
): Float32Array {
	const count = width * height;
	const planes = new Float32Array(count * 3).fill(-1);
	for (let y = 0; y < Math.min(height, size.height * scale); y++)
		for (let x = 0; x < Math.min(width, size.width * scale); x++)
			for (let sample = 0; sample < samples ** 2; sample++) {
				const at = (place: number, part: number, length: number) =>
					Math.min(
						length - 1,
						Math.floor((place + (part + 0.5) / samples) / scale),
					);
				const column = at(x, sample % samples, size.width);
				const row = at(y, Math.floor(sample / samples), size.height);
				const from = (row * size.width + column) * 4;
				for (let color = 0; color < 3; color++)
					(planes[color * count + y * width + x] as number) +=
						(data[from + color] as number) / 127.5 / samples ** 2;
			}
	return planes;
}
