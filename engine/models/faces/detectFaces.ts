import type { InferenceSession } from "onnxruntime-web/wasm";
import {
	type Area,
	inPicture,
	ModelEye,
	type Picture,
} from "../modelPicture.ts";
import { ask } from "../models.ts";

/** A face's place in a picture, in pixels. */
export interface DetectedFace {
	centre: { x: number; y: number };
	width: number;
	height: number;
	/** Of the line through the eyes, in radians, clockwise. */
	angle: number;
	/** From 0 to 1. */
	certainty: number;
	/** Somebody is there, whose face looks aside. */
	isHead?: boolean;
}

/**
 * The model answers for the cells of two grids, in each of them so many times, whether a
 * face is there and where exactly.
 */
const grids = [
	{ cell: 16, answers: 2, scores: "nearScores", boxes: "nearBoxes" },
	{ cell: 32, answers: 6, scores: "farScores", boxes: "farBoxes" },
] as const;
const valuesEach = 16;

const eyes = new Map<string, ModelEye>();

/**
 * Looks for faces in a part of a picture, which the model sees `side` pixels long. It finds
 * those that are then between 16 and 200 pixels large.
 */
export async function detectFaces(
	model: InferenceSession,
	picture: Picture,
	part: Area,
	side: number,
	leastCertainty: number,
): Promise<DetectedFace[]> {
	const scale = side / Math.max(part.width, part.height);
	const whole = (length: number) =>
		Math.ceil((length * scale) / 32 - 0.01) * 32;
	const [width, height] = [whole(part.width), whole(part.height)];
	const area = { ...part, width: width / scale, height: height / scale };
	const size = `${width} ${height}`;
	const eye = eyes.get(size) ?? new ModelEye(width, height, [-1, 1]);
	eyes.set(size, eye);

	const found = await ask(model, await eye.look(picture, area));
	const faces: DetectedFace[] = [];
	for (const { cell, answers, scores, boxes } of grids) {
		const columns = width / cell;
		const certainties = found[scores] ?? new Float32Array();
		const values = found[boxes] ?? new Float32Array();
		for (const [index, score] of certainties.entries()) {
			const certainty = 1 / (1 + Math.exp(-score));
			if (certainty < leastCertainty) continue;
			const at = Math.floor(index / answers);
			const x = ((at % columns) + 0.5) * cell;
			const y = (Math.floor(at / columns) + 0.5) * cell;
			const [dx, dy, w, h, ...points] = values.subarray(
				index * valuesEach,
				(index + 1) * valuesEach,
			) as unknown as [number, number, number, number, ...number[]];
			const point = (right = 0, down = 0) =>
				inPicture(area, (x + right) / width, (y + down) / height);
			const [rightEye, leftEye] = [
				point(points[0], points[1]),
				point(points[2], points[3]),
			];
			faces.push({
				centre: point(dx, dy),
				width: w / scale,
				height: h / scale,
				angle: Math.atan2(leftEye.y - rightEye.y, leftEye.x - rightEye.x),
				certainty,
			});
		}
	}
	return mergeFaces(faces);
}

/** One for each face, where several tell of the same. */
export function mergeFaces(faces: readonly DetectedFace[]): DetectedFace[] {
	const merged: DetectedFace[] = [];
	for (const face of faces.toSorted((a, b) => b.certainty - a.certainty))
		if (!merged.some((other) => overlap(face, other) > 0.4)) merged.push(face);
	return merged;
}

/** How much of the smaller one of two faces the other one covers. */
export function overlap(a: DetectedFace, b: DetectedFace): number {
	const shared = (size: "width" | "height", axis: "x" | "y") =>
		Math.max(
			0,
			Math.min(a.centre[axis] + a[size] / 2, b.centre[axis] + b[size] / 2) -
				Math.max(a.centre[axis] - a[size] / 2, b.centre[axis] - b[size] / 2),
		);
	const both = shared("width", "x") * shared("height", "y");
	return both / Math.min(a.width * a.height, b.width * b.height);
}
