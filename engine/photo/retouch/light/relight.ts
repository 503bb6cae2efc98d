/*
 * Lights a subject and what is behind it separately, then mixes both along the mask's edge. The
 * plan is first fitted to the light already on the faces, then brightened for dark photos, and
 * only then turned into numbers for the shader. The subject's slopes tell the shader which lamps
 * reach a pixel. A mask that covers the whole photo leaves nothing behind a subject, so
 * `lightScene` takes over.
 */
import { readColors } from "../../../mask/colors.ts";
import { redrawSubject } from "../../../mask/lift/liftSubject.ts";
import { coversAll, openMask } from "../../../mask/maskPicture.ts";
import { daylitSkin } from "../face/mesh/faceColors.ts";
import type { FaceMesh } from "../face/mesh/faceFrame.ts";
import type { Retoucher } from "../retoucher.ts";
import { keepVisible } from "./darkPhotos.ts";
import { type Lamp, lightOf, lightShader, unit } from "./lamp.ts";
import type { LightPlan } from "./lightPlan.ts";
import { lightScene } from "./lightScene.ts";
import { type OwnLight, ownLight } from "./ownLight.ts";
import { subjectShape } from "./subjectShape.ts";

export interface Relight {
	/** A file with what the subject covers. */
	mask: string;
	/**
	 * The largest comes first, as `ownLight` halves the weight of each next one. Without faces the
	 * shape comes from the outline alone, and the lamps keep their side and strength.
	 */
	faces: readonly FaceMesh[];
	plan: LightPlan;
	/** From 0 to 100. */
	value: number;
}

/**
 * The light already seen on a surface is divided out, or old and new shading would add up. At the
 * edge the brighter side weighs more: half covered, with greys of 0.49 inside and 0.09 outside,
 * `share` is 0.25 / (0.25 + 0.05), about 0.83. The added 0.01 keeps that sum above zero where both
 * sides are black.
 */
const shader = `
uniform sampler2D uSlopes, uNear, uSoft;
uniform mat3 uLampWays, uLampColors;
uniform vec3 uOwn, uBehind, uHaze;
uniform vec2 uHazeAt;
uniform vec2 uUnit;
// How much lighter the photo already shows what looks right, and what looks down.
uniform vec2 uLit;
uniform float uAir, uAmount;

vec3 fallenOn(vec3 surface) {
	vec3 lit = clamp(transpose(uLampWays) * surface * 0.85 + 0.15, 0.0, 1.0);
	return uLampColors * (lit * (lit * 0.4 + 0.6));
}

vec4 redraw(vec2 place) {
	vec4 photo = photoAt(place);
	if (photo.a <= 0.0) return photo;
	vec3 before = photo.rgb / photo.a;
	vec3 surface = normalize(vec3(texture(uSlopes, place).xy, 1.0));
	vec3 result = litBy(uOwn + fallenOn(surface), before)
		/ clamp(1.0 + 0.5 * dot(uLit, surface.xy), 0.6, 1.5);

	// The lamps reach what is near the subject, too.
	vec2 around = texture(uNear, place).xy;
	vec3 behind = litBy(uBehind + around.x * fallenOn(vec3(0.0, 0.0, 1.0)), before);
	vec2 way = (place - uHazeAt) / uUnit;
	vec3 haze = uHaze * exp(-dot(way, way) * 2.5);
	behind += haze * (uAir + behind);
	result += haze * uAir * 0.5;
	// Where the subject is half see-through, most of what is seen belongs to the brighter of both.
	vec3 inside = texture(uInside, place).rgb;
	vec3 outside = texture(uOutside, place).rgb;
	float covered = smoothstep(0.45, 0.95, texture(uMask, place).a) * smoothstep(0.15, 0.5, around.y);
	// Dark hair before a dark wall has no edge that is seen: there the light ends softly.
	float edge = smoothstep(0.06, 0.2, distance(inside, outside));
	covered = mix(smoothstep(0.2, 1.0, texture(uSoft, place).a), covered, edge);
	float front = covered * (greyOf(toLight(inside)) + 0.01);
	float back = (1.0 - covered) * (greyOf(toLight(outside)) + 0.01);
	float share = front / (front + back);
	vec3 seen = fromLight(mix(behind, result, share));
	return vec4(mix(before, seen, uAmount) * photo.a, photo.a);
}`;

/** Lights a photo anew: its subject by its shape, and what is behind it apart. */
export const relight: Retoucher<Relight> = async (
	photo,
	{ mask: path, faces, plan, value },
	openFile,
) => {
	const mask = await openMask(path, openFile);
	if (coversAll(mask)) return lightScene(photo, plan, value / 100);
	const { slopes, near, soft } = subjectShape(photo, mask, faces);
	const light = ownLight(photo, faces);
	// The order matters: `keepVisible` measures how much light the lamps give, so their strength
	// has to be fitted before.
	const { own, behind, lamps, haze } = keepVisible(fitted(plan, light), photo);
	// Three numbers for each lamp fill one column of a matrix. A missing lamp faces the viewer but
	// has black light, so it adds nothing.
	const ways = [0, 1, 2].flatMap((at) => unit(lamps[at]?.from ?? [0, 0, 1]));
	const colors = [0, 1, 2].flatMap((at) => lightOf(lamps[at]));
	// Distances to the haze are measured in longer sides, which keeps it round: a photo of 1200 by
	// 800 gets [1, 1.5].
	const long = Math.max(photo.width, photo.height);
	return redrawSubject(
		photo,
		mask,
		lightShader + shader,
		{ uSlopes: slopes, uNear: near, uSoft: soft },
		{
			uLampWays: ways,
			uLampColors: colors,
			uOwn: lightOf(own),
			uBehind: lightOf(behind),
			uHaze: lightOf(haze),
			uHazeAt: haze?.at ?? [0, 0],
			uUnit: [long / photo.width, long / photo.height],
			uAir: [airIn(photo)],
			uLit: light ? [light.side, light.below] : [0, 0],
			uAmount: [value / 100],
		},
	);
};

/** How much light hangs in the air: in a dark room, where there is little, it would look brown. */
function airIn(photo: ImageBitmap): number {
	const { green } = readColors(photo, { width: 16, height: 16 });
	const light = green.reduce((sum, value) => sum + value ** 2.2, 0);
	// A mean light of 0.02 gives 0.012; from about 0.17 on, the limit of 0.1 holds.
	return Math.min(0.1, (0.6 * light) / green.length);
}

/** Lamps stand on the side that the photo is lit from already, and are brighter for a dark photo. */
function fitted(
	{ own, behind, lamps, haze }: LightPlan,
	light: OwnLight | undefined,
) {
	const [first] = lamps;
	// The first lamp decides for all. With `side` at 0.3 and the lamp at x -0.5 the product is
	// below 0, so everything is mirrored. Nearly even light, up to 0.15 either way, turns nothing.
	const isOpposite =
		first &&
		light &&
		Math.abs(light.side) > 0.15 &&
		light.side * first.from[0] < 0;
	// Faces half as light as daylit skin would ask for 2 and get 1.5; very light ones dim the
	// lamps to 0.85 at the least.
	const brighter = light
		? Math.max(0.85, Math.min(1.5, daylitSkin[0] / light.skin))
		: 1;
	const placed = (lamp: Lamp): Lamp => ({
		...lamp,
		from: isOpposite ? [-lamp.from[0], lamp.from[1], lamp.from[2]] : lamp.from,
		light: lamp.light * brighter,
	});
	// The haze moves with the lamps, from 0.2 across to 0.8, so that it stays on the side its
	// light comes from. What stays of the photo's own light is passed on unchanged.
	return {
		own,
		behind,
		lamps: lamps.map(placed),
		haze: haze && {
			...haze,
			at: [isOpposite ? 1 - haze.at[0] : haze.at[0], haze.at[1]] as const,
		},
	};
}
