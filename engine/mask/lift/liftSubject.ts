import { type Layer, redrawPart } from "../../render/graphics/redrawPart.ts";
import { drawColors } from "../colors.ts";
import { drawMask } from "../maskPicture.ts";
import { ownColors } from "./ownColors.ts";

/** How much of a place is the subject, and its colour without that of what is behind it. */
const subjectShader = `
uniform sampler2D uMask, uInside, uOutside, uEdge;
vec4 subjectAt(vec2 place) {
	vec4 color = photoAt(place);
	float share = texture(uMask, place).a;
	vec3 inside = texture(uInside, place).rgb;
	vec3 outside = texture(uOutside, place).rgb;
	vec3 detail = color.rgb - mix(outside, inside, share);
	// Cameras let colours run over edges: what still leads to those behind is none of its own.
	vec3 away = outside - inside;
	float spill = max(0.0, dot(detail, away)) / (dot(away, away) + 0.01);
	float edge = texture(uEdge, place).a;
	detail = (detail - edge * spill * away) * (1.0 - edge * min(1.0, spill));
	vec3 own = clamp(inside + share * detail, 0.0, 1.0);
	return vec4(own, 1.0) * share * color.a;
}
`;

/**
 * Paints a photo anew from what a mask covers. `shader` has a function `redraw`, which finds
 * the subject with `subjectAt`, see-through where it ends.
 */
export function redrawSubject(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
	shader: string,
	layers: Readonly<Record<string, Layer>> = {},
	values: Readonly<Record<string, readonly number[]>> = {},
): Promise<ImageBitmap> {
	const { width, height } = photo;
	return redrawPart(photo, {
		part: { left: 0, top: 0, width, height },
		shader: subjectShader + shader,
		layers: { ...layersOf(photo, mask), ...layers },
		values,
	});
}

type Layers = Record<
	"uMask" | "uInside" | "uOutside" | "uEdge",
	OffscreenCanvas
>;

/** While a slider moves, photo and mask stay the same. */
const known = new WeakMap<ImageBitmap, Layers>();

function layersOf(photo: ImageBitmap, mask: OffscreenCanvas): Layers {
	const before = known.get(photo);
	if (before?.uMask === mask) return before;
	const { inside, outside, edge } = ownColors(photo, mask);
	const layers = {
		uMask: mask,
		uInside: drawColors(inside),
		uOutside: drawColors(outside),
		uEdge: drawMask(edge),
	};
	known.set(photo, layers);
	return layers;
}

/** What a mask covers of a photo, and nothing else. */
export const liftSubject = (photo: ImageBitmap, mask: OffscreenCanvas) =>
	redrawSubject(
		photo,
		mask,
		"vec4 redraw(vec2 place) { return subjectAt(place); }",
	);
