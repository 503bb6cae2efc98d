import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../render/placement.ts";
import { colorsIn } from "../face/colorsIn.ts";
import {
	colorWithin,
	daylitSkin,
	skinOf,
	whiteBeside,
} from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "../face/softLayer.ts";
import { grainOf } from "../grain.ts";
import { labColors } from "../labColors.ts";
import type { Retoucher } from "../retoucher.ts";
import { GlassesDrawing } from "./drawGlasses.ts";
import { GlassesFrame } from "./glassesFrame.ts";
import { type GlassesStyle, hingeOf } from "./glassesStyle.ts";
import { howBlurred } from "./howBlurred.ts";
import { headOf, templeOf } from "./temples.ts";

export interface Glasses {
	mesh: FaceMesh;
	style: GlassesStyle;
}

/** Left and right of the viewer: they tell from which side light comes. */
const cheeks = [
	[50, 101, 205],
	[280, 330, 425],
] as const;

const shader = `${labColors}
uniform sampler2D uFrame, uRelief, uLenses, uShadow;
// Towards the light, and how light and how yellow its white is.
uniform vec3 uLamp;
uniform vec3 uWhite;
uniform vec2 uStep, uPixels, uFace;
uniform float uColor, uBlack, uGloss, uEdges, uGrain;
float chance(vec2 at) {
	return fract(sin(dot(floor(at), vec2(12.9898, 78.233))) * 43758.5453);
}
vec3 inPhoto(vec3 color) {
	vec3 lab = toLab(color);
	lab.yz = lab.yz * uColor + uWhite.yz * lab.x;
	return fromLab(vec3(max(lab.x * uWhite.x, uBlack), lab.yz));
}
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec4 frame = texture(uFrame, place);
	vec4 lens = texture(uLenses, place);
	color.rgb *= 1.0 - texture(uShadow, place).a * vec3(0.85, 1.0, 1.05);
	if (frame.a + lens.a <= 0.0) return color;
	float grain = 1.0 + uGrain * (chance(place * uPixels) - 0.5);
	if (lens.a > 0.0)
		color.rgb = mix(color.rgb, inPhoto(lens.rgb / lens.a) * grain * color.a, lens.a);
	if (frame.a > 0.0) {
		vec2 slope = vec2(
			texture(uRelief, place + vec2(uStep.x, 0.0)).a - texture(uRelief, place - vec2(uStep.x, 0.0)).a,
			texture(uRelief, place + vec2(0.0, uStep.y)).a - texture(uRelief, place - vec2(0.0, uStep.y)).a);
		vec3 surface = normalize(vec3(-slope * 1.8, 1.0));
		vec3 between = normalize(uLamp + vec3(0.0, 0.0, 1.0));
		float lit = 0.5 + 0.62 * max(0.0, dot(surface, uLamp));
		float shine = pow(max(0.0, dot(surface, between)), 28.0);
		// Edges mirror what is above them, and the skin below.
		float edge = pow(1.0 - surface.z, 1.5) * (surface.y < 0.0 ? 1.0 : 0.35);
		// Rooms are bright here and dark there: so is what a rim mirrors.
		vec2 at = place * uFace;
		float room = 0.2 + 0.8 * pow(0.5 + 0.5 * sin(9.0 * at.x + 5.0 * at.y) * cos(4.0 * at.x - 7.0 * at.y), 2.0);
		vec3 own = inPhoto(frame.rgb / frame.a * lit);
		vec3 white = inPhoto(vec3(1.0));
		vec3 seen = own + white * room * (uGloss * shine + uEdges * edge) * (1.0 - own);
		color.rgb = mix(color.rgb, seen * grain * color.a, frame.a);
	}
	return vec4(min(color.rgb, color.a), color.a);
}`;

/** Puts glasses on a face. */
export const glasses: Retoucher<Glasses> = async (photo, { mesh, style }) => {
	const face = new FaceFrame(mesh, photo);
	const frame = new GlassesFrame(face);
	const { rim, glass } = style;
	const temples = ([0, 1] as const).flatMap(
		(side) => templeOf(photo, frame, side, hingeOf(style)) ?? [],
	);
	const part = areaAround(
		[...face.points(outline), ...temples.flatMap(({ from, to }) => [from, to])],
		face.width * 0.15,
		photo,
	);
	const drawing = new GlassesDrawing(frame, style, temples);
	// Drawn small, they are as soft as the photo is there.
	const longest = Math.max(part.width, part.height);
	const detail = Math.min(
		2048,
		(longest * 1.5) / Math.max(1.5, howBlurred(photo, face)),
	);
	const thick = Math.max(0.012, rim.thickness) * face.width;
	const uRelief = layerOver(part, (context) =>
		drawSoftly(context, thick * 0.8, "#fff", (context) =>
			drawing.drawRelief(context),
		),
	);
	const uShadow = layerOver(
		part,
		(context) => {
			context.clip(headOf(face));
			const cast = (down: number, softness: number, alpha: number) => {
				const [x, y] = face.way([0, down, -0.02]);
				context.save();
				context.translate(x, y);
				context.globalAlpha = alpha;
				drawSoftly(context, face.width * softness, "#000", (context) =>
					drawing.drawRelief(context),
				);
				context.restore();
			};
			cast(0.018, 0.02, 0.3);
			cast(0.045, 0.05, 0.28);
			context.globalAlpha = (glass.dark[0] + glass.dark[1]) / 6;
			drawSoftly(context, face.width * 0.05, "#000", (context) =>
				context.fill(drawing.lenses()),
			);
		},
		512,
	);
	const [skin, red, yellow] = skinOf(face, photo);
	const [left, right] = cheeks.map((cheek) => colorWithin(face, photo, cheek));
	const side = (((right?.[0] ?? 0) - (left?.[0] ?? 0)) / skin) * 3;
	const lamp = [Math.max(-0.6, Math.min(0.6, side)), -0.55, 0.8];
	const length = Math.hypot(...lamp);
	const step = thick * 0.35;
	// A rim of a few pixels has one colour.
	const seen = Math.max(0, Math.min(1, (thick - 2) / 4));
	return redrawPart(photo, {
		part,
		shader,
		layers: {
			uFrame: layerOver(part, (context) => drawing.drawFrame(context), detail),
			uLenses: layerOver(
				part,
				(context) => drawing.drawLenses(context),
				detail,
			),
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
			uGloss: [seen * (rim.isMetal ? 0.8 : 0.35)],
			uEdges: [seen * 0.5],
			uGrain: [(grainOf(photo) / 255) * 6],
			uStep: [step / part.width, step / part.height],
			uPixels: [part.width, part.height],
			uFace: [part.width / face.width, part.height / face.width],
		},
	});
};

/** How light black is in a part of a photo. */
function darkestIn(photo: ImageBitmap, part: Area): number {
	const { left, top, width, height } = part;
	const all = new Path2D();
	all.rect(left, top, width, height);
	const lights = colorsIn(photo, part, all)
		.map(([light]) => light)
		.sort((a, b) => a - b);
	return Math.min(0.2, lights[Math.floor(lights.length * 0.01)] ?? 0);
}
