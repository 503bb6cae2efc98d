/*
 * Brightens a face and the top of its neck by as much as the skin falls short of a well lit one,
 * and sharpens eyes and brows. One wide, soft mask says where the light falls and a second, finer
 * one where the features lie. The shader raises local contrast first and adds light after.
 * `amount` scales both effects.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors } from "../labColors.ts";
import { eyes } from "./makeUp/makeUpParts.ts";
import { curve } from "./mesh/curves.ts";
import { openingOf } from "./mesh/eyeLids.ts";
import { skinOf } from "./mesh/faceColors.ts";
import { type FaceFrame, outline, type Way } from "./mesh/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "./mesh/softLayer.ts";

/** So much brighter, in stops, a face gets at least and at most; well lit ones need little. */
const stops = [0, 0.9] as const;
/**
 * The lightness of skin from which on no light is added.
 */
const wellLit = 0.83;
/** In widths of the face: the light ends softly, before the hair does. */
const softEdgeWidths = 0.24;
/** From the chin on: what is lit of the neck. */
const neck: readonly Way[] = [
	[-0.26, -0.2, 0],
	[0.26, -0.2, 0],
	[0.26, 0.3, 0],
	[-0.26, 0.3, 0],
];

/**
 * With 0.9 stops in full light the gain is 2^0.3 - 1, about 0.23; `room` takes it back towards
 * black and white so that neither greys nor clips.
 */
const shader = `${labColors}
uniform sampler2D uLight, uFeatures;
uniform float uStops, uClear;
uniform vec2 uStep;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float light = texture(uLight, place).a;
	if (light <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a);
	float clear = texture(uFeatures, place).a * uClear;
	if (clear > 0.0) {
		float around = 0.0;
		for (int at = 0; at < 8; at++) {
			float angle = float(at) * 0.7853982;
			vec4 near = photoAt(place + uStep * vec2(cos(angle), sin(angle)));
			around += toLab(near.rgb / max(near.a, 0.01)).x / 8.0;
		}
		lab.x += clear * clamp(lab.x - around, -0.12, 0.12);
	}
	float gain = exp2(uStops * light / 3.0) - 1.0;
	// Black stays black, and white has no room.
	float room = smoothstep(0.05, 0.45, lab.x) * (1.0 - smoothstep(0.78, 0.95, lab.x));
	lab *= 1.0 + gain * room;
	return vec4(fromLab(vec3(clamp(lab.x, 0.0, 1.0), lab.yz)) * color.a, color.a);
}`;

/** Turns a soft light towards a face, as much as it lacks, and makes its eyes clearer. */
export async function freshen(
	photo: ImageBitmap,
	frame: FaceFrame,
	amount: number,
): Promise<ImageBitmap> {
	const edge = frame.points(outline);
	const part = areaAround(edge, frame.width * 0.6, photo);
	const uLight = layerOver(
		part,
		(context) =>
			drawSoftly(context, frame.width * softEdgeWidths, "#fff", (context) => {
				const face = new Path2D(curve(edge, true));
				// Half of the stroke lies outside the outline, so the light reaches 0.06 of the
				// face's width beyond it before it softens.
				context.lineWidth = frame.width * 0.12;
				context.fill(face);
				context.stroke(face);
				const [x, y] = frame.at(152);
				// The shape starts 0.2 above point 152, inside the face, so no dark gap opens
				// between chin and neck.
				const corners = neck.map((corner) => frame.way(corner));
				context.fill(
					new Path2D(
						`M${corners.map(([right, down]) => [x + right, y + down]).join("L")}Z`,
					),
				);
			}),
		256,
	);
	const uFeatures = layerOver(
		part,
		(context) => {
			// The lower edge of the brow runs backwards, so that both edges form one loop instead
			// of crossing.
			const features = eyes.flatMap((eye) => [
				openingOf(eye),
				[...eye.browTop, ...eye.browEnd.toReversed()],
			]);
			for (const feature of features)
				drawSoftly(context, frame.width * 0.04, "#fff", (context) =>
					context.fill(new Path2D(curve(frame.points(feature), true))),
				);
		},
		512,
	);
	const [light] = skinOf(frame, photo);
	const [least, most] = stops;
	// Skin at 0.73 lacks (0.83 - 0.73) * 2.4 = 0.24 stops, at 0.45 the limit of 0.9 holds, and
	// above 0.83 it gets nothing.
	const lacks = Math.max(least, Math.min(most, (wellLit - light) * 2.4));
	// At least one pixel, or on small faces the ring of neighbours would fall on the pixel itself
	// and show no contrast.
	const step = Math.max(1, frame.width * 0.012);
	return redrawPart(photo, {
		part,
		reach: Math.ceil(step),
		shader,
		layers: { uLight, uFeatures },
		values: {
			uStops: [lacks * amount],
			uClear: [amount * 0.9],
			uStep: [step / part.width, step / part.height],
		},
	});
}
