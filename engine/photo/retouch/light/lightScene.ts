import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { lightOf, lightShader, unit } from "./lamp.ts";
import type { LightPlan } from "./relight.ts";

/** What comes from behind lights the edges of a subject, but less of a place. */
const rimShare = 0.3;

const shader = `
uniform mat3 uLampWays, uLampColors, uRimWays, uRimColors;
uniform vec3 uOwn, uShade, uHaze;
uniform vec2 uHazeAt, uUnit;
uniform float uAmount;

float greyOf(vec3 light) { return max(dot(light, vec3(0.21, 0.72, 0.07)), 1e-4); }

vec4 redraw(vec2 place) {
	vec4 photo = photoAt(place);
	if (photo.a <= 0.0) return photo;
	vec3 seen = photo.rgb / photo.a;
	// Lamps reach what lies on their side.
	vec3 facing = normalize(vec3((place - 0.5) * 2.0 / uUnit, 1.0));
	vec3 lit = clamp(transpose(uLampWays) * facing * 0.85 + 0.15, 0.0, 1.0);
	vec3 rims = clamp(transpose(uRimWays) * facing * 0.85 + 0.15, 0.0, 1.0);
	vec3 light = uOwn + uLampColors * (lit * (lit * 0.4 + 0.6))
		+ uRimColors * (rims * (rims * 0.4 + 0.6));
	// Bright places take on the colour of the lamps, dark ones that of the air around.
	float bright = smoothstep(0.1, 0.75, greyOf(seen));
	vec3 tint = mix(
		pow(uShade / greyOf(uShade), vec3(0.5)),
		pow(light / greyOf(light), vec3(0.9)),
		bright);
	// A blue sky stays one: tinted, it would turn brown.
	float blue = clamp((seen.b - seen.r) * 2.2, 0.0, 1.0);
	tint = pow(tint, vec3(1.0 - 0.55 * blue));
	vec3 own = toLight(seen);
	vec3 result = own * tint / greyOf(tint) * pow(greyOf(light), 0.85);
	vec2 way = (place - uHazeAt) / uUnit;
	result += uHaze * exp(-dot(way, way) * 2.5) * (0.05 + own) * 0.55;
	return vec4(mix(seen, fromLight(result), uAmount) * photo.a, photo.a);
}`;

/** Lights a photo of a place, such as a landscape or a street: nothing in it stands before the rest. */
export function lightScene(
	photo: ImageBitmap,
	{ own, behind, lamps, rims = [], haze }: LightPlan,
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
			uLampColors: each.flatMap((at) => lightOf(lamps[at])),
			uRimWays: each.flatMap((at) => unit(rims[at]?.from ?? [0, 0, 1])),
			uRimColors: each.flatMap((at) =>
				lightOf(rims[at]).map((color) => color * rimShare),
			),
			uOwn: lightOf(own),
			uShade: lightOf(behind),
			uHaze: lightOf(haze),
			uHazeAt: haze?.at ?? [0, 0],
			uUnit: [long / width, long / height],
			uAmount: [amount],
		},
	});
}
