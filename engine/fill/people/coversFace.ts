import { readableCanvas } from "../../media/readableCanvas.ts";
import type { Size } from "../../render/placement.ts";
import type { FaceBox } from "./bystanders.ts";

/** So finely a face is looked at … */
const facePixels = 48;
/** … and so much of it may be touched: thin letters at its edge take nothing away. */
const leastFaceShare = 0.04;
/** Where a head can only be guessed, no less than this would take it away. */
const leastOfGuess = 0.3;
/** Above it is hair, by the face's height, which nobody wants to lose either. */
const hairShare = 0.35;

type Transform = readonly [
	a: number,
	b: number,
	c: number,
	d: number,
	e: number,
	f: number,
];

/** Whether a mask, which has moved to a place in the picture, covers something of a face or its hair. */
export function coversFace(
	mask: OffscreenCanvas,
	place: Transform,
	face: FaceBox,
	picture: Size,
): boolean {
	const height = face.height * (1 + hairShare);
	const top = face.y - face.height * hairShare;
	const { context } = readableCanvas({ width: facePixels, height: facePixels });
	context.ellipse(
		facePixels / 2,
		facePixels / 2,
		facePixels / 2,
		facePixels / 2,
		0,
		0,
		2 * Math.PI,
	);
	context.clip();
	context.scale(
		facePixels / (face.width * picture.width),
		facePixels / (height * picture.height),
	);
	context.translate(-face.x * picture.width, -top * picture.height);
	context.transform(...place);
	context.drawImage(mask, 0, 0, picture.width, picture.height);
	const { data } = context.getImageData(0, 0, facePixels, facePixels);
	let covered = 0;
	for (let at = 3; at < data.length; at += 4) covered += data[at] as number;
	const least = face.isGuessed ? leastOfGuess : leastFaceShare;
	return covered > least * 255 * facePixels * facePixels;
}
