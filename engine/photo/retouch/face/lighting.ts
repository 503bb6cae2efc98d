/*
 * Lights a face as a lamp in front of the photo would. The slopes of the mesh say which way each
 * spot of skin faces, and a soft mask keeps the light on the face. The shader turns both, with the
 * lamp's place and reach, into stops of light or shade.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { curve } from "./mesh/curves.ts";
import { FaceFrame, type FaceMesh, outline } from "./mesh/faceFrame.ts";
import { slopesOf } from "./mesh/relief.ts";
import { areaAround, drawSoftly, layerOver } from "./mesh/softLayer.ts";

export interface Lighting {
	mesh: FaceMesh;
	/** Where the lamp stands before the photo, as fractions of it. */
	x: number;
	y: number;
	/** From 0 to 100: how much of the face it reaches. */
	size: number;
	/** From 0 to 100. */
	value: number;
}

/**
 * At full amount, skin that faces a near lamp gains up to 1.28 stops and skin turned away loses
 * 0.22; the two meet where `lit` is about 0.38. Only brightening is held back near white.
 */
const shader = `${labColors}
uniform sampler2D uSlopes;
uniform sampler2D uFace;
// The lamp's place, how far it stands off and how far it reaches, in heights of the part.
uniform vec4 uLamp;
uniform float uShape;
uniform float uAmount;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float face = texture(uFace, place).a;
	if (face <= 0.0 || color.a <= 0.0) return color;
	vec2 way = (uLamp.xy - place) * vec2(uShape, 1.0);
	vec3 toLamp = normalize(vec3(way, uLamp.z));
	vec3 surface = normalize(vec3(texture(uSlopes, place).xy, 1.0));
	float lit = max(0.0, dot(surface, toLamp)) / (1.0 + dot(way, way) / (uLamp.w * uLamp.w));
	// What turns away from the lamp gets a little darker, as it would in a studio.
	float stops = uAmount * face * (1.5 * lit * lit - 0.22);
	vec3 lab = toLab(color.rgb / color.a);
	float gain = exp2(stops / 3.0) - 1.0;
	float room = gain > 0.0 ? 1.0 - pow(lab.x, 5.0) : 1.0;
	return vec4(fromLab(lab * (1.0 + gain * room)) * color.a, color.a);
}`;

/** Shines a soft lamp on a face; the light follows its shape. */
export const lighting: Retoucher<Lighting> = async (
	photo,
	{ mesh, x, y, size, value },
) => {
	const frame = new FaceFrame(mesh, photo);
	const edge = frame.points(outline);
	const soft = frame.width * 0.16;
	// Twice the softness is left around the outline, so the mask can fade before the part ends.
	const part = areaAround(edge, soft * 2, photo);
	const shape = new Path2D(curve(edge, true));
	const uFace = layerOver(
		part,
		(context) =>
			drawSoftly(context, soft, "#fff", (context) => context.fill(shape)),
		256,
	);
	// One width of the face in heights of the part, the measure the shader uses. Sizes of 0, 50
	// and 100 make the lamp reach 0.35, 0.9 and 1.45 widths.
	const unit = frame.width / part.height;
	return redrawPart(photo, {
		part,
		shader,
		layers: { uFace, uSlopes: slopesOf(frame, part) },
		values: {
			uLamp: [
				(x * photo.width - part.left) / part.width,
				(y * photo.height - part.top) / part.height,
				...[unit * 0.7, unit * (0.35 + (size / 100) * 1.1)],
			],
			uShape: [part.width / part.height],
			uAmount: [value / 100],
		},
	});
};
