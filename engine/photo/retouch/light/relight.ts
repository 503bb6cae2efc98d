import { readColors } from "../../../mask/colors.ts";
import { redrawSubject } from "../../../mask/liftSubject.ts";
import { coversAll, openMask } from "../../../mask/maskPicture.ts";
import { daylitSkin } from "../face/faceColors.ts";
import type { FaceMesh } from "../face/faceFrame.ts";
import type { Retoucher } from "../retoucher.ts";
import { keepVisible } from "./darkPhotos.ts";
import { type Lamp, lightOf, lightShader, unit } from "./lamp.ts";
import { lightScene } from "./lightScene.ts";
import { type OwnLight, ownLight } from "./ownLight.ts";
import { subjectShape } from "./subjectShape.ts";

/** How a photo is lit anew. */
export interface LightPlan {
	/** What stays of the photo's own light on the subject. */
	own: { color: string; light: number };
	/** The same behind it. */
	behind: { color: string; light: number };
	/** Three at most. */
	lamps: readonly Lamp[];
	/** Two at most, from behind: they draw the subject's edge. */
	rims?: readonly Lamp[];
	/** Light that hangs in the air around a place, in fractions of the photo. */
	haze?: { at: readonly [x: number, y: number]; color: string; light: number };
}

export interface Relight {
	/** A file with what the subject covers. */
	mask: string;
	faces: readonly FaceMesh[];
	plan: LightPlan;
	/** From 0 to 100. */
	value: number;
}

const shader = `
uniform sampler2D uSlopes, uRim;
uniform mat3 uLampWays, uLampColors;
uniform vec4 uRimWays;
uniform vec3 uRimColor1, uRimColor2, uOwn, uBehind, uHaze;
uniform vec2 uHazeAt;
uniform vec2 uUnit;
// How much lighter the photo already shows what looks right, and what looks down.
uniform vec2 uLit;
uniform float uAir, uAmount;

vec4 redraw(vec2 place) {
	vec4 photo = photoAt(place);
	if (photo.a <= 0.0) return photo;
	vec4 subject = subjectAt(place);
	float share = subject.a / photo.a;
	vec2 slope = texture(uSlopes, place).xy;
	vec3 surface = normalize(vec3(slope, 1.0));
	vec3 facing = transpose(uLampWays) * surface;
	vec3 lit = clamp(facing * 0.85 + 0.15, 0.0, 1.0);
	lit *= lit * 0.4 + 0.6;
	vec3 own = toLight(subject.rgb / max(subject.a, 1e-3));
	own /= clamp(1.0 + 0.5 * dot(uLit, surface.xy), 0.6, 1.5);
	// Whatever its colour, a surface throws back some of a coloured light as it came.
	float grey = dot(own, vec3(0.21, 0.72, 0.07));
	vec3 fallen = uLampColors * lit;
	float most = max(max(fallen.r, fallen.g), fallen.b);
	float colored = 1.0 - min(min(fallen.r, fallen.g), fallen.b) / max(most, 1e-4);
	vec3 result = own * uOwn + mix(own, vec3(grey), 0.4 * colored * colored) * fallen;
	vec2 edge = texture(uRim, place).xy;
	vec2 rims = vec2(dot(edge, uRimWays.xy), dot(edge, uRimWays.zw));
	rims = smoothstep(0.1, 1.0, rims) * smoothstep(0.5, 0.95, share);
	// What is bright already has little to win: it would look cut out.
	vec3 edgeLight = mix(own, vec3(grey), 0.4) * (1.6 - 1.3 * smoothstep(0.1, 0.6, grey)) + 0.012;
	result += (uRimColor1 * rims.x + uRimColor2 * rims.y) * edgeLight;

	// Where the subject is half see-through, what is behind it goes on beneath.
	vec3 far = mix(photo.rgb / photo.a, texture(uOutside, place).rgb, smoothstep(0.0, 0.3, share));
	vec3 behind = toLight(far) * uBehind;
	vec2 way = (place - uHazeAt) / uUnit;
	vec3 haze = uHaze * exp(-dot(way, way) * 2.5);
	behind += haze * (uAir + behind);
	result += haze * uAir * 0.5;
	vec3 seen = mix(fromLight(behind), fromLight(result), share);
	return vec4(mix(photo.rgb / photo.a, seen, uAmount) * photo.a, photo.a);
}`;

/** Lights a photo anew: its subject by its shape, and what is behind it apart. */
export const relight: Retoucher<Relight> = async (
	photo,
	{ mask: path, faces, plan, value },
	openFile,
) => {
	const mask = await openMask(path, openFile);
	if (coversAll(mask)) return lightScene(photo, plan, value / 100);
	const { slopes, rim } = subjectShape(photo, mask, faces);
	const light = ownLight(photo, faces);
	const { own, behind, lamps, rims, haze } = keepVisible(
		fitted(plan, light),
		photo,
		mask,
	);
	const ways = [0, 1, 2].flatMap((at) => unit(lamps[at]?.from ?? [0, 0, 1]));
	const colors = [0, 1, 2].flatMap((at) => lightOf(lamps[at]));
	const [first, second] = rims;
	const side = (lamp?: Lamp) =>
		unit(lamp ? [lamp.from[0], lamp.from[1], 0] : [0, 0, 1]).slice(0, 2);
	const long = Math.max(photo.width, photo.height);
	return redrawSubject(
		photo,
		mask,
		lightShader + shader,
		{ uSlopes: slopes, uRim: rim },
		{
			uLampWays: ways,
			uLampColors: colors,
			uRimWays: [...side(first), ...side(second)],
			uRimColor1: lightOf(first),
			uRimColor2: lightOf(second),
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
	return Math.min(0.25, (1.2 * light) / green.length);
}

/** Lamps stand on the side that the photo is lit from already, and are brighter for a dark photo. */
function fitted(
	{ own, behind, lamps, rims = [], haze }: LightPlan,
	light: OwnLight | undefined,
) {
	const [first] = lamps;
	const isOpposite =
		first &&
		light &&
		Math.abs(light.side) > 0.15 &&
		light.side * first.from[0] < 0;
	const brighter = light
		? Math.max(0.85, Math.min(1.5, daylitSkin[0] / light.skin))
		: 1;
	const placed = (lamp: Lamp): Lamp => ({
		...lamp,
		from: isOpposite ? [-lamp.from[0], lamp.from[1], lamp.from[2]] : lamp.from,
		light: lamp.light * brighter,
	});
	return {
		own,
		behind,
		lamps: lamps.map(placed),
		rims: rims.map(placed),
		haze: haze && {
			...haze,
			at: [isOpposite ? 1 - haze.at[0] : haze.at[0], haze.at[1]] as const,
		},
	};
}
