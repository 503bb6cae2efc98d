import { mergeFaces } from "../answers/detectedFace.ts";
import { detectFaces } from "../answers/detectFaces.ts";
import type { Models } from "../models.ts";
import type { Picture } from "../pictures/modelPicture.ts";

/** Beside somebody who surely looks out of the picture, others may look aside. */
const leastCertainty = { first: 0.75, others: 0.6 };

/** A head whose face is seen, in pixels of the picture. */
export interface Head {
	centre: { x: number; y: number };
	length: number;
	angle: number;
	cos: number;
	sin: number;
}

/** All of them, also such as look aside beside others. */
export async function headsIn(
	picture: Picture,
	models: Models,
): Promise<Head[]> {
	const [detector] = await models.open(["onnxBlazeFace"]);
	const { width, height } = picture;
	const whole = { centre: { x: width / 2, y: height / 2 }, width, height };
	const { first, others } = leastCertainty;
	const faces = [
		...(await detectFaces(detector, picture, whole, 128, others)),
		...(await detectFaces(detector, picture, whole, 256, others)),
	];
	if (!faces.some(({ certainty }) => certainty >= first)) return [];
	return mergeFaces(faces).map(({ centre, width, height, angle }) => ({
		centre,
		length: Math.max(width, height),
		angle,
		cos: Math.cos(angle),
		sin: Math.sin(angle),
	}));
}
