import type { InferenceSession } from "onnxruntime-web/wasm";
import { ask } from "../models.ts";
import {
	type Area,
	inPicture,
	type Picture,
} from "../pictures/modelPicture.ts";
import { type DetectedFace, mergeFaces } from "./detectedFace.ts";
import { facesAnswered } from "./facesAnswered.ts";
import { PartEyes } from "./partEyes.ts";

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
