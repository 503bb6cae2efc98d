import type { InferenceSession } from "onnxruntime-web/wasm";
import { type Area, inPicture, type Picture } from "../modelPicture.ts";
import { ask } from "../models.ts";
import { facesAnswered } from "./facesAnswered.ts";
import { PartEyes } from "./partEyes.ts";

/** A face's place in a picture, in pixels. */
export interface DetectedFace {
	centre: { x: number; y: number };
	width: number;
	height: number;
	/** Of the line through the eyes, in radians, clockwise. */
	angle: number;
	/** From 0 to 1. */
	certainty: number;
}

const eyes = new PartEyes();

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
	const { seen, width, height, scale, area } = await eyes.look(
		picture,
		part,
		side,
	);
	const found = await ask(model, seen);
	const size = { width, height };
	const faces = facesAnswered(found, size, scale, leastCertainty, (x, y) =>
		inPicture(area, x, y),
	);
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
