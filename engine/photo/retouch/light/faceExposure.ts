/*
 * Measures how light the skin of the faces is, turns what it lacks into stops, and redraws the
 * whole photo with them. The skin has to be averaged first: the stops depend on its lightness, and
 * the shader tells skin from other things by its colour. `value` scales both the stops and the
 * added colour and depth, so 0 adds neither.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { skinOf } from "../face/mesh/faceColors.ts";
import { FaceFrame, type FaceMesh } from "../face/mesh/faceFrame.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";

export interface FaceExposure {
	faces: readonly FaceMesh[];
	/** From 0 to 100. */
	value: number;
}

/** A photo with skin as light as this needs no more light. */
const wellExposed = 0.84;
/** In stops. */
const leastStops = 0.05;
const mostStops = 0.85;

/**
 * Lightness in `toLab` follows the cube root of light, so stops are divided by 3: one whole stop
 * doubles the light but multiplies `lab` by about 1.26.
 */
const shader = `${labColors}
uniform float uStops, uFresh;
// How light and colourful skin is in this photo.
uniform vec3 uSkin;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	if (color.a <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a);
	// Black stays black, and what is white keeps its drawing.
	float room = 1.0 - smoothstep(0.75, 1.0, lab.x);
	lab *= 1.0 + (exp2(uStops / 3.0) - 1.0) * room;
	// All else stands out from skin, which stays as it is.
	lab.x += uFresh * 0.9 * (lab.x - uSkin.x) * lab.x * (1.0 - lab.x);
	float other = smoothstep(0.03, 0.08, distance(lab.yz, uSkin.yz));
	lab.yz *= 1.0 + 0.7 * uFresh * other * (1.0 - smoothstep(0.1, 0.22, length(lab.yz)));
	return vec4(fromLab(vec3(min(lab.x, 1.0), lab.yz)) * color.a, color.a);
}`;

/** Gives a whole photo the light that its faces lack, and what is around them a little more colour and depth. */
export const faceExposure: Retoucher<FaceExposure> = (
	photo,
	{ faces, value },
) => {
	const frames = faces.map((mesh) => new FaceFrame(mesh, photo));
	const sizes = frames.reduce((sum, { width }) => sum + width, 0);
	const skins = frames.map((frame) => skinOf(frame, photo));
	// Wider faces count more: widths of 300 and 100 weigh 0.75 and 0.25.
	const mean = (channel: 0 | 1 | 2) =>
		frames.reduce(
			(sum, { width }, at) =>
				sum + (skins[at]?.[channel] ?? 0) * (width / sizes),
			0,
		);
	const skin = [mean(0), mean(1), mean(2)] as const;
	// Skin of 0.7 lacks (0.84 - 0.7) * 3 = 0.42 stops. Below about 0.56 the upper limit holds,
	// above about 0.82 the lower one.
	const lacks = Math.max(
		leastStops,
		Math.min(mostStops, (wellExposed - skin[0]) * 3),
	);
	return redrawPart(photo, {
		part: { left: 0, top: 0, width: photo.width, height: photo.height },
		shader,
		values: {
			uStops: [(lacks * value) / 100],
			uFresh: [(0.3 * value) / 100],
			uSkin: skin,
		},
	});
};
