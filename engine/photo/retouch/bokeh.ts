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
const widest = 0.035;
/** A blurred picture needs no more pixels than these, with so many for a spread spot. */
const longestSide = 1200;
const spotPixels = 16;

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
	for (int i = 0; i < 300; i++) {
		if (float(i) >= uCount) break;
		vec2 at = place + uReach * texelFetch(uPlaces, ivec2(i, 0), 0).xy;
		vec4 color = photoAt(at);
		float light = dot(color.rgb, vec3(0.3, 0.59, 0.11));
		float weight = (1.0 + 14.0 * pow(light, 8.0)) * (1.0 - texture(uMask, at).a) + 1e-4;
		sum += weight * color * color;
		total += weight;
	}
	return sqrt(sum / total);
}`;

export const bokeh: Retoucher<Bokeh> = async (
	photo,
	{ mask: path, shape, strength },
	openFile,
) => {
	const mask = await openMask(path, openFile);
	const spread = widest * strength;
	const size = sizeWithin(photo, Math.min(longestSide, spotPixels / spread));
	const { width, height } = size;
	const small = await createImageBitmap(photo, {
		resizeWidth: width,
		resizeHeight: height,
		resizeQuality: "medium",
	});
	const radius = spread * Math.max(width, height);
	const places = placesIn(shape, Math.min(256, Math.max(24, radius ** 2)));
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
	return redrawSubject(
		photo,
		mask,
		`uniform sampler2D uBehind;
		vec4 redraw(vec2 place) {
			vec4 subject = subjectAt(place);
			return subject + texture(uBehind, place) * (1.0 - subject.a);
		}`,
		{ uBehind: behind },
	);
};
