/*
 * Paints make-up into five transparent layers, by how each kind meets the skin, and lets one
 * shader lay them over the photo. Foundation is the exception: it evens the skin beforehand, and
 * everything else is measured and painted on that result. Skin and lip colours taken from the
 * photo tell the shader where powder and lipstick may stick.
 */
import { redrawPart } from "../../../../render/graphics/redrawPart.ts";
import type { Area } from "../../../../render/placement.ts";
import { labColors } from "../../labColors.ts";
import type { Retoucher } from "../../retoucher.ts";
import { curve } from "../mesh/curves.ts";
import { colorWithin, skinOf } from "../mesh/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../mesh/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "../mesh/softLayer.ts";
import { seenEyes } from "../seenEyes.ts";
import { evenSkin } from "../skin/evenSkin.ts";
import { MakeUpBrush } from "./makeUpBrush.ts";
import {
	type LayerKind,
	lipLine,
	type MakeUpLook,
	parts,
} from "./makeUpParts.ts";

export interface MakeUp {
	mesh: FaceMesh;
	/** What is put on, in this order, and how much of it: from 0 to 100. */
	looks: readonly { look: MakeUpLook; value: number }[];
}

/**
 * How many pixels across each layer has at most. Powder stays on the skin, brows are tinted
 * where there is hair, and lips up to the teeth; a stain colours all, and ink lies on top.
 */
const layers = {
	powder: 512,
	brows: 512,
	lips: 768,
	stain: 768,
	ink: 2048,
} as const satisfies Record<LayerKind, number>;

/**
 * Except for ink, layers hold shifts of colour, not colours: 128 in a channel means no change, and
 * 255 at full alpha adds about 0.5 to lightness or 0.25 to the other two. Alpha is already
 * multiplied in, so the zero point has to be scaled by it too.
 */
const shader = `${labColors}
uniform sampler2D uPowder;
uniform sampler2D uBrows;
uniform sampler2D uLips;
uniform sampler2D uStain;
uniform sampler2D uInk;
uniform vec3 uSkin;
uniform vec3 uLip;
vec3 wayOf(vec4 tint) {
	return (tint.rgb - tint.a * 128.0 / 255.0) * vec3(1.0, 0.5, 0.5);
}
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec4 powder = texture(uPowder, place);
	vec4 brows = texture(uBrows, place);
	vec4 lips = texture(uLips, place);
	vec4 stain = texture(uStain, place);
	vec4 ink = texture(uInk, place);
	if (color.a <= 0.0 || powder.a + brows.a + lips.a + stain.a + ink.a <= 0.0) return color;
	// Every pixel moves by the same way, so that the skin beneath is still seen.
	vec3 lab = toLab(color.rgb / color.a);
	float light = lab.x / uSkin.x;
	float skin = smoothstep(0.6, 0.82, light) * (1.0 - smoothstep(1.3, 1.5, light))
		* (1.0 - smoothstep(0.07, 0.13, distance(lab.yz, uSkin.yz)));
	// Beside a cheek lies what has none of the skin's colour; a grey photo has none anywhere.
	float hue = dot(uSkin.yz, uSkin.yz);
	float warm = smoothstep(0.2, 0.55, dot(lab.yz, uSkin.yz) / max(hue, 0.00001));
	skin *= mix(1.0, warm, smoothstep(0.0001, 0.0006, hue));
	float hair = 1.0 - smoothstep(0.72, 0.95, light);
	float tooth = smoothstep(0.0, 0.05, lab.x - uLip.x) * smoothstep(0.008, 0.028, uLip.y - lab.y);
	lab += skin * wayOf(powder) + (0.12 + 0.88 * hair) * wayOf(brows)
		+ (1.0 - tooth) * wayOf(lips) + wayOf(stain);
	vec3 painted = fromLab(vec3(clamp(lab.x, 0.0, 1.0), lab.yz));
	return vec4((painted * (1.0 - ink.a) + ink.rgb) * color.a, color.a);
}`;

/** Puts make-up on a face. */
export const makeUp: Retoucher<MakeUp> = async (bare, { mesh, looks }) => {
	const frame = new FaceFrame(mesh, bare);
	// Its place among the looks does not matter: it always goes beneath the others.
	const foundation = looks.find(({ look }) => look.part === "foundation");
	const photo = foundation
		? await evenSkin(bare, frame, foundation.value / 100)
		: bare;
	const part = areaAround(frame.points(outline), frame.width * 0.08, photo);
	// Measured after the foundation, since the shader compares evened pixels with this colour.
	const skin = skinOf(frame, photo);
	const eyes = seenEyes(frame, photo);
	const head = new Path2D(curve(frame.points(outline), true));
	const layer = (kind: LayerKind) => {
		// A look may paint into several layers, and joins one only if it has something to draw
		// there and a value above 0. The order of the looks is kept, so later ones lie over
		// earlier ones.
		const drawn = looks.flatMap(({ look, value }) => {
			const draw = parts[look.part][kind] as Draw | undefined;
			return draw && value ? [{ draw, look, value }] : [];
		});
		return layerOver(
			part,
			(context) => {
				// A wing ends where the face does, also before hair and other faces.
				if (kind === "ink") context.clip(head);
				const brush = new MakeUpBrush(context, frame, photo, skin, eyes);
				for (const { draw, look, value } of drawn) {
					// Sets the strength anew for each look: a value of 80 draws at 0.8.
					context.globalAlpha = value / 100;
					draw(brush, look);
				}
				// Comes after all powder is drawn, as it trims what is already on the layer.
				if (kind === "powder") keepWithin(head, context, part, frame.width);
			},
			drawn.length ? layers[kind] : 1,
		);
	};
	// The shader samples all five layers, so those without a look are still passed, only one pixel
	// across.
	const result = await redrawPart(photo, {
		part,
		shader,
		layers: {
			uPowder: layer("powder"),
			uBrows: layer("brows"),
			uLips: layer("lips"),
			uStain: layer("stain"),
			uInk: layer("ink"),
		},
		values: { uSkin: skin, uLip: colorWithin(frame, photo, lipLine) },
	});
	// The evened photo was made here and is needed until the redraw is done; `bare` remains the
	// caller's to close.
	if (photo !== bare) photo.close();
	return result;
};

/** Of a face that is turned away, what lies beside the cheek may have the colour of skin. */
function keepWithin(
	head: Path2D,
	context: OffscreenCanvasRenderingContext2D,
	part: Area,
	faceWidth: number,
): void {
	// Only the alpha of this mask counts, so its black leaves no trace in the powder.
	const face = layerOver(part, (context) =>
		drawSoftly(context, faceWidth * 0.03, "#000000", (context) =>
			context.fill(head),
		),
	);
	const { width, height } = context.canvas;
	// The mask covers the same part as the layer, so it is drawn in plain canvas pixels, corner to
	// corner.
	context.resetTransform();
	// The last look left its own strength behind, which would otherwise thin out all the powder
	// once more.
	context.globalAlpha = 1;
	// Keeps what is there only as far as the mask is opaque, so powder fades out along the
	// outline.
	context.globalCompositeOperation = "destination-in";
	context.drawImage(face, 0, 0, width, height);
}

type Draw = (brush: MakeUpBrush, look: MakeUpLook) => void;
