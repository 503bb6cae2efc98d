import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { daylitSkin, skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "../face/softLayer.ts";
import type { Retoucher } from "../retoucher.ts";
import { GlassesDrawing } from "./drawGlasses.ts";
import { GlassesFrame } from "./glassesFrame.ts";
import type { GlassesStyle } from "./glassesStyle.ts";
import { headOf, templeOf } from "./temples.ts";

export interface Glasses {
	mesh: FaceMesh;
	style: GlassesStyle;
}

const shader = `
uniform sampler2D uGlasses, uShadow;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec4 glasses = texture(uGlasses, place);
	color.rgb *= 1.0 - 0.38 * texture(uShadow, place).a * vec3(0.85, 1.0, 1.05);
	return vec4(color.rgb * (1.0 - glasses.a) + glasses.rgb * color.a, color.a);
}`;

/** Puts glasses on a face. */
export const glasses: Retoucher<Glasses> = async (photo, { mesh, style }) => {
	const face = new FaceFrame(mesh, photo);
	const frame = new GlassesFrame(face);
	const { lens, bridge, rim } = style;
	const end = lens.width + bridge / 2 + rim.thickness * 0.6;
	const height = -lens.height * 0.22;
	const temples = ([0, 1] as const).map((side) =>
		templeOf(photo, frame, side, [end, height]),
	);
	const part = areaAround(
		[...face.points(outline), ...temples.flatMap(({ from, to }) => [from, to])],
		face.width * 0.15,
		photo,
	);
	const [skin, red, yellow] = skinOf(face, photo);
	const mood = {
		light: Math.min(1.1, 0.3 + (0.7 * skin) / daylitSkin[0]),
		// Black-and-white photos have black-and-white glasses.
		color: Math.max(0, Math.min(1, Math.hypot(red, yellow) * 60 - 0.3)),
	};
	const uGlasses = layerOver(
		part,
		(context) => new GlassesDrawing(context, frame, style, mood).draw(temples),
		2048,
	);
	const uShadow = layerOver(part, (context) => {
		const drawing = new GlassesDrawing(context, frame, style, mood);
		context.clip(headOf(face));
		const [x, y] = face.way([0, 0.035, -0.02]);
		context.translate(x, y);
		drawSoftly(context, face.width * 0.03, "#000", (context) =>
			context.fill(drawing.outline(), "evenodd"),
		);
		const [top, bottom] = style.glass.dark;
		context.globalAlpha = (top + bottom) / 4;
		drawSoftly(context, face.width * 0.05, "#000", (context) =>
			context.fill(drawing.lenses()),
		);
	});
	return redrawPart(photo, { part, shader, layers: { uGlasses, uShadow } });
};
