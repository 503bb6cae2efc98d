import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { lightOf, lightShader, unit } from "./lamp.ts";
import type { LightPlan } from "./lightPlan.ts";

/** Lamps are there for a subject; a wide place has less of them. */
const lampShare = 0.3;

const shader = `
uniform mat3 uLampWays, uLampColors;
uniform vec3 uAround, uHaze;
uniform vec2 uHazeAt, uUnit;
uniform float uAmount;

vec4 redraw(vec2 place) {
	vec4 photo = photoAt(place);
	if (photo.a <= 0.0) return photo;
	vec3 seen = photo.rgb / photo.a;
	// Lamps reach what lies on their side.
	vec3 facing = normalize(vec3((place - 0.5) * 2.0 / uUnit, 1.0));
	vec3 lit = clamp(transpose(uLampWays) * facing * 0.85 + 0.15, 0.0, 1.0);
	vec3 result = litBy(uAround + uLampColors * lit, seen);
	vec2 way = (place - uHazeAt) / uUnit;
	result += uHaze * exp(-dot(way, way) * 2.5) * (0.05 + result) * 0.55;
	return vec4(mix(seen, fromLight(result), uAmount) * photo.a, photo.a);
}`;

/** Lights a photo of a place, such as a landscape or a street: nothing in it stands before the rest. */
export function lightScene(
	photo: ImageBitmap,
	{ behind, lamps, haze }: LightPlan,
	amount: number,
): Promise<ImageBitmap> {
	const { width, height } = photo;
	const long = Math.max(width, height);
	const each = [0, 1, 2];
	return redrawPart(photo, {
		part: { left: 0, top: 0, width, height },
		shader: lightShader + shader,
		values: {
			uLampWays: each.flatMap((at) => unit(lamps[at]?.from ?? [0, 0, 1])),
			uLampColors: each.flatMap((at) =>
				lightOf(lamps[at]).map((color) => color * lampShare),
			),
			uAround: lightOf(behind),
			uHaze: lightOf(haze),
			uHazeAt: haze?.at ?? [0, 0],
			uUnit: [long / width, long / height],
			uAmount: [amount],
		},
	});
}
