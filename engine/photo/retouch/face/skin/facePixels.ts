import { readableCanvas } from "../../../../media/readableCanvas.ts";
import type { Area } from "../../../../render/placement.ts";
import type { FaceFrame } from "../mesh/faceFrame.ts";

/** The part of a photo around a face, made smaller until the face is `faceWidth` pixels wide. */
export function facePixels(
	photo: ImageBitmap,
	frame: FaceFrame,
	part: Area,
	faceWidth: number,
) {
	const scale = Math.min(1, faceWidth / frame.width);
	const width = Math.max(2, Math.round(part.width * scale));
	const height = Math.max(2, Math.round(part.height * scale));
	const { context } = readableCanvas({ width, height }, "high");
	context.drawImage(
		photo,
		part.left,
		part.top,
		part.width,
		part.height,
		0,
		0,
		width,
		height,
	);
	const { data } = context.getImageData(0, 0, width, height);
	return { data, width, height, scale };
}
