/*
 * Draws sunglasses into a photo of a face. The mesh becomes a FaceFrame and then a GlassesFrame,
 * which tell where rims, lenses and side pieces belong. One GlassesDrawing paints them into
 * separate layers that all cover the same part of the photo, and a shader merges these with the
 * pixels beneath. Light, tint, softness, grain and the darkest tone are measured in the photo
 * first and handed over as values, so that the glasses take on its look.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../render/placement.ts";
import { colorsIn } from "../face/mesh/colorsIn.ts";
import {
	colorWithin,
	daylitSkin,
	skinOf,
	whiteBeside,
} from "../face/mesh/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/mesh/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "../face/mesh/softLayer.ts";
import { grainOf } from "../grain.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { GlassesDrawing } from "./drawGlasses.ts";
import { GlassesFrame } from "./glassesFrame.ts";
import { type GlassesStyle, hingeOf } from "./glassesStyle.ts";
import { howBlurred } from "./howBlurred.ts";
import { roomBefore } from "./roomBefore.ts";
import { headOf, templeOf } from "./temples.ts";

/**
 * The mesh has to belong to the photo it is used with: skin, blur and light are all measured at
 * its points.
 */
export interface Glasses {
	mesh: FaceMesh;
	style: GlassesStyle;
}

/** Left and right of the viewer: they tell from which side light comes. */
const cheeks = [
	[50, 101, 205],
	[280, 330, 425],
] as const;

/** In a crisp photo, edges take so many pixels. */
const crispEdgePixels = 1.5;
/** Finer drawings than this nobody sees. */
const mostDetail = 2048;

/**
 * Shadow comes first, then lenses, then the frame, so rims cover the edges of the glass and the
 * glass also tints shadowed skin. Light is multiplied and added in linear values, hence lightOf
 * and colorOf: where white is plain, glass of #808080 lets about 22% of the light through. Layers
 * hold colours multiplied by their alpha, so these are divided by it before use.
 */
const shader = `${labColors}
uniform sampler2D uFrame, uRelief, uLenses, uRoom, uShadow;
// Towards the light, and how light and how yellow its white is.
uniform vec3 uLamp;
uniform vec3 uWhite;
uniform vec2 uStep, uPixels, uSoft;
uniform float uColor, uBlack, uGloss, uGrain;
const float mirrored = 0.09;
float chance(vec2 at) {
	return fract(sin(dot(floor(at), vec2(12.9898, 78.233))) * 43758.5453);
}
// As soft as the photo is there.
vec4 softly(sampler2D layer, vec2 place) {
	vec4 sum = texture(layer, place);
	for (int tap = 0; tap < 12; tap++) {
		float turn = float(tap) * 2.39996;
		sum += texture(layer, place + uSoft * sqrt((float(tap) + 1.0) / 12.0) * vec2(cos(turn), sin(turn)));
	}
	return sum / 13.0;
}
vec3 lightOf(vec3 color) {
	return mix(color / 12.92, pow((color + 0.055) / 1.055, vec3(2.4)), step(0.04045, color));
}
vec3 colorOf(vec3 light) {
	light = clamp(light, 0.0, 1.0);
	return mix(light * 12.92, 1.055 * pow(light, vec3(1.0 / 2.4)) - 0.055, step(0.0031308, light));
}
vec3 inPhoto(vec3 color) {
	vec3 lab = toLab(color);
	lab.yz = lab.yz * uColor + uWhite.yz * lab.x;
	return fromLab(vec3(lab.x * uWhite.x, lab.yz));
}
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec4 frame = softly(uFrame, place);
	vec4 lens = softly(uLenses, place);
	color.rgb *= 1.0 - texture(uShadow, place).a * vec3(0.85, 1.0, 1.05);
	if (frame.a + lens.a <= 0.0) return color;
	float grain = 1.0 + uGrain * (chance(place * uPixels) - 0.5);
	// No photo is blacker there than at its darkest place.
	float black = uBlack * uBlack * uBlack;
	if (lens.a > 0.0) {
		vec3 through = lightOf(color.rgb) * lightOf(inPhoto(lens.rgb / lens.a));
		vec4 room = texture(uRoom, place);
		vec3 seen = through + mirrored * lightOf(room.rgb / max(room.a, 0.01)) + black;
		color.rgb = mix(color.rgb, colorOf(seen) * grain * color.a, lens.a);
	}
	if (frame.a > 0.0) {
		vec2 slope = vec2(
			texture(uRelief, place + vec2(uStep.x, 0.0)).a - texture(uRelief, place - vec2(uStep.x, 0.0)).a,
			texture(uRelief, place + vec2(0.0, uStep.y)).a - texture(uRelief, place - vec2(0.0, uStep.y)).a);
		vec3 surface = normalize(vec3(-slope * 1.8, 1.0));
		// Flat fronts mirror the dark room, and what leans up the light above it.
		vec3 between = normalize(vec3(uLamp.x, -0.75, 1.0));
		float lit = 0.55 + 0.6 * max(0.0, dot(surface, uLamp));
		float shine = pow(max(0.0, dot(surface, between)), 32.0);
		vec3 own = lightOf(inPhoto(frame.rgb / frame.a)) * lit;
		vec3 seen = own + lightOf(inPhoto(vec3(1.0))) * uGloss * shine + black;
		color.rgb = mix(color.rgb, colorOf(seen) * grain * color.a, frame.a);
	}
	return vec4(min(color.rgb, color.a), color.a);
}`;

/** Puts sunglasses on a face. */
export const glasses: Retoucher<Glasses> = async (photo, { mesh, style }) => {
	const face = new FaceFrame(mesh, photo);
	const frame = new GlassesFrame(face);
	const { rim } = style;
	// A side piece that is not seen comes back as undefined and is dropped, so there may be none,
	// one or two.
	const temples = ([0, 1] as const).flatMap(
		(side) => templeOf(photo, frame, side, hingeOf(style)) ?? [],
	);
	// Side pieces can reach beyond the outline of the face, so their ends count too. The margin
	// leaves room for rims and shadows.
	const part = areaAround(
		[...face.points(outline), ...temples.flatMap(({ from, to }) => [from, to])],
		face.width * 0.15,
		photo,
	);
	const drawing = new GlassesDrawing(frame, style, temples);
	// An edge of 4.5 pixels gives a radius of 1.8 pixels. Crisp photos would give less than
	// nothing, so 0.2 is the least.
	const soft = Math.max(0.2, (howBlurred(photo, face) - crispEdgePixels) * 0.6);
	// In pixels: on a face 400 pixels wide, even the thinnest rim counts as 4.8.
	const thick = Math.max(0.012, rim.thickness) * face.width;
	// The blur turns the flat shape into a slope at its edges, from which the shader works out
	// which way the surface leans.
	const uRelief = layerOver(part, (context) =>
		drawSoftly(context, thick * 0.35, "#fff", (context) =>
			drawing.drawRelief(context),
		),
	);
	const uShadow = layerOver(
		part,
		(context) => {
			// Shadows fall on the head only, not on what is behind it.
			context.clip(headOf(face));
			const cast = (down: number, softness: number, alpha: number) => {
				const [x, y] = face.way([0, down, -0.02]);
				// A way along the face's own axes, so the shadow also falls towards the chin when
				// the head is tilted.
				context.save();
				context.translate(x, y);
				context.globalAlpha = alpha;
				drawSoftly(context, face.width * softness, "#000", (context) => {
					drawing.drawRelief(context);
					context.fill(drawing.lenses());
				});
				// Without this, the second shadow would start from where the first one was moved
				// to.
				context.restore();
			};
			// A near, sharper shadow and a farther, softer one overlap, so it is darkest close to
			// the glasses.
			cast(0.02, 0.015, 0.3);
			cast(0.045, 0.05, 0.3);
		},
		512,
	);
	const [skin, red, yellow] = skinOf(face, photo);
	const [left, right] = cheeks.map((cheek) => colorWithin(face, photo, cheek));
	// With cheeks of 0.66 on the right and 0.6 on the left and skin of 0.6, this is 0.3: light
	// from the right.
	const side = (((right?.[0] ?? 0) - (left?.[0] ?? 0)) / skin) * 3;
	// Down is positive, so -0.55 puts the lamp above the face. The limit keeps strong side light
	// from outweighing that.
	const lamp = [Math.max(-0.6, Math.min(0.6, side)), -0.55, 0.8];
	const length = Math.hypot(...lamp);
	// The shader compares the relief this far to either side of a pixel. It grows with the rim, as
	// the blur of the relief does.
	const step = thick * 0.15;
	// A rim of a few pixels has one colour.
	const seen = Math.max(0, Math.min(1, (thick - 2) / 4));
	const room = roomBefore(photo);
	return redrawPart(photo, {
		part,
		shader,
		layers: {
			uFrame: layerOver(
				part,
				(context) => drawing.drawFrame(context),
				mostDetail,
			),
			uLenses: layerOver(
				part,
				(context) => drawing.drawLenses(context),
				mostDetail,
			),
			uRoom: layerOver(part, (context) => drawing.drawRoom(context, room)),
			uRelief,
			uShadow,
		},
		values: {
			uLamp: lamp.map((way) => way / length),
			uWhite: [
				Math.min(1.05, 0.35 + (0.65 * skin) / daylitSkin[0]),
				...whiteBeside([skin, red, yellow]),
			],
			// Black-and-white photos have black-and-white glasses.
			uColor: [Math.max(0, Math.min(1, Math.hypot(red, yellow) * 60 - 0.3))],
			uBlack: [darkestIn(photo, part)],
			uGloss: [seen * (rim.isMetal ? 0.7 : 0.16)],
			uGrain: [(grainOf(photo) / 255) * 6],
			uStep: [step / part.width, step / part.height],
			uSoft: [soft / part.width, soft / part.height],
			uPixels: [part.width, part.height],
		},
	});
};

/** How light black is in a part of a photo. */
function darkestIn(photo: ImageBitmap, part: Area): number {
	// The darkest hundredth is skipped, so a few stray pixels do not decide: of 1000 sorted
	// lights, the one at index 10 counts. The shader cubes the result, so the limit of 0.2 adds at
	// most 0.008 of light to the glasses. Without any colours it is 0.
	const { left, top, width, height } = part;
	const all = new Path2D();
	all.rect(left, top, width, height);
	const lights = colorsIn(photo, part, all)
		.map(([light]) => light)
		.sort((a, b) => a - b);
	return Math.min(0.2, lights[Math.floor(lights.length * 0.01)] ?? 0);
}
