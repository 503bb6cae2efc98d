import type { InferenceSession } from "onnxruntime-web/wasm";
import { ask } from "../models.ts";
import {
	type Area,
	inPicture,
	type Picture,
} from "../pictures/modelPicture.ts";
import type { DetectedFace } from "./detectedFace.ts";
import { distance } from "./detectedFace.ts";
import { PartEyes } from "./partEyes.ts";

/**
 * The model answers for the cells of three grids whether a face of about one of these shapes is
 * there, and how it differs from that.
 */
const grids = [
	{
		cell: 16,
		shapes: [
			[51, 51],
			[145, 72],
			[72, 145],
		],
	},
	{
		cell: 32,
		shapes: [
			[179, 179],
			[214, 214],
			[253, 127],
			[127, 253],
			[310, 103],
			[103, 310],
		],
	},
	{
		cell: 64,
		shapes: [
			[256, 256],
			[292, 292],
			[362, 181],
			[181, 362],
			[443, 148],
			[148, 443],
		],
	},
] as const;

const eyes = new PartEyes();

/**
 * Looks for faces in a part of a picture, which the model sees `side` pixels long. It finds
 * those that are then at least 18 pixels large, also from the side, in the dark and half hidden.
 */
export async function spotFaces(
	model: InferenceSession,
	picture: Picture,
	part: Area,
	side: number,
	leastCertainty: number,
	fits: (face: DetectedFace) => boolean = () => true,
): Promise<DetectedFace[]> {
	const { seen, width, height, scale, area } = await eyes.look(
		picture,
		part,
		side,
	);
	const found = await ask(model, seen);
	const faces: DetectedFace[] = [];
	for (const [grid, { cell, shapes }] of grids.entries()) {
		const [scores, boxes] = [found[`scores${grid}`], found[`boxes${grid}`]];
		if (!scores || !boxes) continue;
		const columns = Math.ceil(width / cell);
		const places = scores.length / shapes.length;
		for (const [index, score] of scores.entries()) {
			const certainty = 1 / (1 + Math.exp(-score));
			if (certainty < leastCertainty) continue;
			const shape = Math.floor(index / places);
			const at = index % places;
			const [usualWidth, usualHeight] = shapes[shape] as readonly [
				number,
				number,
			];
			const [down, right, taller, wider] = [0, 1, 2, 3].map(
				(value) => boxes[(shape * 4 + value) * places + at] as number,
			) as [number, number, number, number];
			const size = {
				width: usualWidth * Math.exp(wider / 5),
				height: usualHeight * Math.exp(taller / 5),
			};
			const x = ((at % columns) + 0.5) * cell + (right / 10) * usualWidth;
			const y =
				(Math.floor(at / columns) + 0.5) * cell + (down / 10) * usualHeight;
			// From the hairline to the chin: others tell of faces from the brows on.
			const length = Math.sqrt(size.width * size.height) / scale;
			const face = {
				centre: inPicture(area, x / width, (y + size.height / 12) / height),
				width: length,
				height: length,
				angle: 0,
				certainty,
			};
			if (fits(face)) faces.push(face);
		}
	}
	return eachOnce(faces);
}

/** Looks whose middles are closer than this, in sizes of the larger one, saw the same face. */
const sameFaceDistance = 0.45;

/** One for each face, the surest first, in the middle of all that tell of it. */
export function eachOnce(faces: readonly DetectedFace[]): DetectedFace[] {
	const groups: DetectedFace[][] = [];
	for (const face of faces.toSorted((a, b) => b.certainty - a.certainty)) {
		const known = groups.find(
			([surest]) => distance(surest as DetectedFace, face) < sameFaceDistance,
		);
		if (known) known.push(face);
		else groups.push([face]);
	}
	return groups.map((group) => {
		const [surest] = group as [DetectedFace];
		const alike = group.filter(
			({ width, certainty }) =>
				certainty > surest.certainty / 2 &&
				Math.abs(Math.log(width / surest.width)) < 0.4,
		);
		const all = alike.reduce((sum, { certainty }) => sum + certainty, 0);
		const mean = (of: (face: DetectedFace) => number) =>
			alike.reduce((sum, face) => sum + of(face) * face.certainty, 0) / all;
		const size = mean(({ width }) => width);
		const centre = {
			x: mean(({ centre }) => centre.x),
			y: mean(({ centre }) => centre.y),
		};
		return { ...surest, centre, width: size, height: size };
	});
}
