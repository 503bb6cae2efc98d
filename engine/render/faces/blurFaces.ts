/*
 * Hides faces in two rounds over one picture drawn at its fitted size. The first boils each face's
 * area down to a tiny target with one pixel per dot; the second draws these targets back over the
 * picture, enlarged and fading outwards. The tiny targets return to the pool as they are used, and
 * the picture's own target goes to the caller.
 */
import type { FaceBlurNow } from "../../protocol/faceBlur.ts";
import type { Brush } from "../graphics/brush.ts";
import type { Drawable } from "../graphics/pictureTexture.ts";
import type { Surface, Target } from "../graphics/target.ts";
import { type Matrix, move, steps, stretch } from "../matrix.ts";
import { fitInside, wholePicture } from "../placement.ts";
import { dotsAt } from "./dotsShader.ts";
import { fadeFrom, hiddenFace, looksEach } from "./hiddenFace.ts";

const fullSurface: Matrix = steps(stretch(2, 2), move(-1, -1));

const header = `#version 300 es
precision highp float;
in highp vec2 vSource;
in highp vec2 vCell;
out vec4 outColor;
uniform sampler2D uPicture;
`;

/** Each dot has the mean colour of what it takes the place of. */
const dotsShader = `${header}
uniform vec2 uDot;
void main() {
	vec4 sum = vec4(0.0);
	for (int x = 0; x < ${looksEach}; x++)
		for (int y = 0; y < ${looksEach}; y++) {
			vec2 at = (vec2(x, y) + 0.5) / ${looksEach}.0 - 0.5;
			sum += texture(uPicture, vSource + at * uDot);
		}
	outColor = sum / ${looksEach ** 2}.0;
}`;

/**
 * The fade is an ellipse within the area: full strength up to 0.78 of the way out, nothing at the
 * middle of an edge or in the corners.
 */
const faceShader = `${header}${dotsAt}
void main() {
	float away = 2.0 * length(vCell - 0.5);
	outColor = dotsAt(uPicture, vCell) * (1.0 - smoothstep(${fadeFrom}, 1.0, away));
}`;

/** The whole picture, upright, with its faces made unrecognisable. */
export function blurFaces(
	picture: Drawable,
	{ blurRadius, targetFaces }: FaceBlurNow,
	surface: Surface,
	brush: Brush,
): Target {
	const { targets } = brush;
	const fitted = fitInside(picture, surface);
	const shown = brush.emptyTarget({
		width: Math.max(1, Math.round(fitted.width)),
		height: Math.max(1, Math.round(fitted.height)),
	});
	brush.drawPicture(picture, wholePicture, fullSurface, shown);
	// All faces come from the picture as it was: one that lies over another hides both.
	const hidden = targetFaces.map((face) => {
		// A face with w 0.2 and cx 0.5 at blurRadius 50 gives width 0.28, left 0.36 and 7 - 4 × 50
		// / 100 = 5 dots a side.
		const { left, top, width, height, dots } = hiddenFace(face, blurRadius);
		// Targets have their bottom row first.
		const place = steps(stretch(width, height), move(left, 1 - top - height));
		const target = targets.take(dots, dots);
		brush.drawOn(target, false);
		brush
			.program(dotsShader)
			?.use()
			.setTexture("uPicture", 0, shown.texture)
			.set("uDot", width / dots, height / dots)
			.drawQuad(fullSurface, place);
		return { place, target };
	});
	// This must wait until all the dots are made, since they are read from the very texture that
	// is drawn on from here.
	brush.drawOn(shown, true);
	for (const { place, target } of hidden) {
		brush
			.program(faceShader)
			?.use()
			.setTexture("uPicture", 0, target.texture)
			.drawQuad(steps(place, fullSurface));
		targets.give(target);
	}
	return shown;
}
