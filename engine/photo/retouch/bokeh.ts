import { redrawSubject } from "../../mask/lift/liftSubject.ts";
import { openMask } from "../../mask/maskPicture.ts";
import { redrawPart } from "../../render/graphics/redrawPart.ts";
import { sizeWithin } from "../../render/placement.ts";
import { type LensShape, placesIn } from "./lensShapes.ts";
import type { Retoucher } from "./retoucher.ts";

/** Lets what lies behind the subject go out of focus, as a large lens does. */
export interface Bokeh {
	/** A file with what the subject covers, which stays sharp. */
	mask: string;
	shape: LensShape;
	/** From 0 to 1. */
	strength: number;
}

/** How far light spreads at full strength, by the photo's longer side. */
const widestSpreadShare = 0.035;
/** A blurred picture needs no more pixels than these … */
const longestSide = 1200;
/** … and the more light spreads, the fewer: so many are looked at for all places together. */
const mostLooks = 1.6e8;
/** The largest shape has so many pixels. */
const mostPlaces = 1200;
const mostRadius = 19;

/**
 * Each place becomes the mean of what a lens of that shape lets through, without the subject:
 * it would glow into its surroundings. Bright lights count more, as they are brighter than
 * any photo can tell.
 */
const spreadShader = `
uniform sampler2D uMask, uPlaces;
uniform float uCount;
uniform vec2 uReach;
vec4 redraw(vec2 place) {
	vec4 sum = vec4(0.0);
	float total = 0.0;
	for (int i = 0; i < ${mostPlaces}; i++) {
		if (float(i) >= uCount) break;
		// A place gets the light of those whose spot reaches it.
		vec2 at = place - uReach * texelFetch(uPlaces, ivec2(i, 0), 0).xy;
		vec4 color = photoAt(at);
		float light = dot(color.rgb, vec3(0.3, 0.59, 0.11));
		float weight = (1.0 + 14.0 * pow(light, 8.0)) * (1.0 - texture(uMask, at).a) + 1e-4;
		sum += weight * color * color;
		total += weight;
	}
	return sqrt(sum / total);
}`;

/** The blurred picture is so much smaller than the photo that its pixels would show: it is drawn as a smooth surface. */
const behindShader = `
uniform sampler2D uBehind;
vec4 behindAt(vec2 place) {
	vec2 size = vec2(textureSize(uBehind, 0));
	vec2 at = place * size - 0.5;
	vec2 f = fract(at);
	vec2 w0 = (1.0 - f) * (1.0 - f) * (1.0 - f) / 6.0;
	vec2 w1 = (4.0 - 6.0 * f * f + 3.0 * f * f * f) / 6.0;
	vec2 w3 = f * f * f / 6.0;
	vec2 w2 = 1.0 - w0 - w1 - w3;
	vec2 near = (floor(at) - 0.5 + w1 / (w0 + w1)) / size;
	vec2 far = (floor(at) + 1.5 + w3 / (w2 + w3)) / size;
	vec2 share = w2 + w3;
	return mix(
		mix(texture(uBehind, near), texture(uBehind, vec2(far.x, near.y)), share.x),
		mix(texture(uBehind, vec2(near.x, far.y)), texture(uBehind, far), share.x),
		share.y
	);
}
vec4 redraw(vec2 place) {
	vec4 subject = subjectAt(place);
	return subject + behindAt(place) * (1.0 - subject.a);
}`;

export const bokeh: Retoucher<Bokeh> = async (
	photo,
	{ mask: path, shape, strength },
	openFile,
) => {
	const mask = await openMask(path, openFile);
	const spread = widestSpreadShare * strength;
	const ratio =
		Math.min(photo.width, photo.height) / Math.max(photo.width, photo.height);
	const affordable = (mostLooks / (Math.PI * ratio * spread ** 2)) ** (1 / 4);
	const { width, height } = sizeWithin(
		photo,
		Math.min(longestSide, affordable, mostRadius / spread),
	);
	const small = await createImageBitmap(photo, {
		resizeWidth: width,
		resizeHeight: height,
		resizeQuality: "medium",
	});
	const radius = spread * Math.max(width, height);
	const places = placesIn(shape, radius);
	const count = places.length / 2;
	const blurred = await redrawPart(small, {
		part: { left: 0, top: 0, width, height },
		reach: Math.ceil(radius * 1.2),
		shader: spreadShader,
		layers: {
			uMask: mask,
			uPlaces: { width: count, height: 1, numbers: places },
		},
		values: { uCount: [count], uReach: [radius / width, radius / height] },
	});
	small.close();
	const behind = new OffscreenCanvas(width, height);
	behind.getContext("bitmaprenderer")?.transferFromImageBitmap(blurred);
	return redrawSubject(photo, mask, behindShader, { uBehind: behind });
};
