/*
 * Draws the picture sharp at its fitted size, blurs a copy of all of it, and lets a shader combine
 * the two by the face boxes. Both working targets go back to the brush's pool, while the returned
 * one stays taken, for the caller to use.
 */
import type { FaceBlur } from "../project/engineProject.ts";
import { facesShader, mostFaces } from "./areaShaders.ts";
import type { Brush } from "./brush.ts";
import { type Matrix, move, steps, stretch } from "./matrix.ts";
import type { Passes } from "./passes.ts";
import type { Drawable } from "./pictureTexture.ts";
import { fitInside, wholePicture } from "./placement.ts";
import type { Surface, Target } from "./target.ts";

const fullSurface: Matrix = steps(stretch(2, 2), move(-1, -1));

/** The whole picture, upright, with its faces made unrecognisable. */
export function blurFaces(
	picture: Drawable,
	blur: FaceBlur,
	surface: Surface,
	brush: Brush,
	passes: Passes,
): Target {
	const { targets } = brush;
	const fitted = fitInside(picture, surface);
	// Rounding alone could bring a very thin picture down to a side of 0.
	const width = Math.max(1, Math.round(fitted.width));
	const height = Math.max(1, Math.round(fitted.height));
	const faces = blur.targetFaces.slice(0, mostFaces);
	const widest = Math.max(...faces.map((face) => face.w)) * width;

	const sharp = brush.emptyTarget({ width, height });
	brush.drawPicture(picture, wholePicture, fullSurface, sharp);
	const blurred = targets.take(width, height);
	// The strength grows with the widest face in pixels: at blurRadius 50 and 200 pixels it is 0.5
	// × 200 × 0.25 = 25.
	passes.blur(sharp, (blur.blurRadius / 100) * widest * 0.25, blurred, false);

	const result = targets.take(width, height);
	brush.drawOn(result, false);
	brush
		.program(facesShader)
		?.use()
		.setTexture("uPicture", 0, sharp.texture)
		.setTexture("uBlurred", 1, blurred.texture)
		.setList(
			"uFaces",
			faces.flatMap(({ cx, cy, w, h }) => [cx, cy, w, h]),
		)
		.set("uCount", faces.length)
		.drawQuad();
	targets.give(sharp);
	targets.give(blurred);
	return result;
}
