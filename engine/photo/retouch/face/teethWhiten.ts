/*
 * Whitens teeth in two stages: `teethOf` finds the mouth's opening, the colour of its well lit
 * teeth and how much of them is seen, then a shader redraws the area around the mouth and decides
 * for each pixel how much of a tooth it is.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { skinOf, whiteBeside } from "./mesh/faceColors.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "./mesh/softLayer.ts";
import { teethOf } from "./teeth.ts";

export interface TeethWhiten {
	mesh: FaceMesh;
	/** From 0 to 100. */
	value: number;
}

/**
 * Pixels with less than 0.6 of the teeth's light stay as they are, and from 0.8 on light no longer
 * holds them back. The lift in light fades towards black and white: at full amount 0.8 rises by
 * about 0.056.
 */
const shader = `${labColors}
uniform sampler2D uMouth;
// The colour of these teeth where they are well lit.
uniform vec3 uTooth;
uniform vec2 uWhite;
uniform float uAmount;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float inside = texture(uMouth, place).a;
	if (inside <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a);
	// Lips, gums and the tongue are redder, also in the shade, and what lies behind the teeth is dark.
	float light = lab.x / uTooth.x;
	float tooth = inside
		* (1.0 - smoothstep(0.018, 0.05, lab.y / clamp(light, 0.3, 1.0) - uTooth.y))
		* smoothstep(0.6, 0.8, light);
	float amount = tooth * uAmount;
	// Less yellow, never blue; the shine and the shade of each tooth stay.
	lab.yz = mix(lab.yz, uWhite, 0.72 * amount);
	lab.x += amount * 0.16 * lab.x * (1.0 - lab.x) * 2.2;
	return vec4(fromLab(lab) * color.a, color.a);
}`;

/** Whitens the teeth of a face as far as they are seen. */
export const teethWhiten: Retoucher<TeethWhiten> = async (
	photo,
	{ mesh, value },
) => {
	const frame = new FaceFrame(mesh, photo);
	const { edge, shape, color, seen } = teethOf(frame, photo);
	const soft = frame.width * 0.012;
	// The margin is four times the softness, leaving room for the mask's blurred edge.
	const part = areaAround(edge, soft * 4, photo);
	const uMouth = layerOver(part, (context) => {
		drawSoftly(context, soft, "#fff", (context) => context.fill(shape));
	});
	return redrawPart(photo, {
		part,
		shader,
		layers: { uMouth },
		values: {
			uTooth: color,
			uWhite: whiteBeside(skinOf(frame, photo)),
			uAmount: [(seen * value) / 100],
		},
	});
};
