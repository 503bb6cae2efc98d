/*
 * Recolours the whites and irises of a face's eyes, then bends the result to make the eyes larger
 * or smaller. The recolouring runs only for whitening, or for a colour with some opacity: it draws
 * one soft mask for the whites and one for the irises, and hands both to a shader together with
 * colours measured in the photo. The size comes second, so that the bend carries the new colours
 * along. The photo passed in is not closed here, and any bitmap made in between is.
 */
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import { labColors, labOf } from "../labColors.ts";
import type { Pull } from "../pull.ts";
import type { Retoucher } from "../retoucher.ts";
import { warp } from "../warp.ts";
import { colorsIn, middleOf } from "./mesh/colorsIn.ts";
import { curve } from "./mesh/curves.ts";
import { eyeLids, isEyeClosed, openingOf } from "./mesh/eyeLids.ts";
import { skinOf, whiteBeside } from "./mesh/faceColors.ts";
import { FaceFrame, type FaceMesh } from "./mesh/faceFrame.ts";
import { areaAround, drawSoftly, layerOver } from "./mesh/softLayer.ts";
import { seenEyes } from "./seenEyes.ts";

export interface Eyes {
	mesh: FaceMesh;
	/** From 0 to 100: how white the whites are. */
	whiten: number;
	/** From -50 to 50. */
	size: number;
	/** Of the irises, as "#rrggbb". */
	color?: string;
	/** How much of that colour they take on, from 0 to 100. */
	opacity: number;
}

/**
 * Both strengths depend on measured lightness, so dark photos work too: with whites at 0.8, a
 * pixel at 0.44 counts as lid and stays, and one at 0.64 or more is whitened in full, unless it is
 * too red.
 */
const shader = `${labColors}
uniform sampler2D uWhites;
uniform sampler2D uIrises;
// How light the whites and the irises of these eyes are.
uniform vec3 uLight;
uniform vec2 uWhite;
uniform float uWhiten;
uniform vec3 uColor;
uniform float uOpacity;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	float white = texture(uWhites, place).a;
	float iris = texture(uIrises, place).a;
	if (white + iris <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(color.rgb / color.a);
	// Lids and lashes are darker or redder than the white between them.
	white *= uWhiten * smoothstep(0.55, 0.8, lab.x / uLight.x) * (1.0 - smoothstep(0.05, 0.1, lab.y));
	lab.yz = mix(lab.yz, uWhite, 0.6 * white);
	lab.x += white * 0.35 * lab.x * (1.0 - lab.x);
	// Pupils stay black, and what shines in an eye keeps its white.
	iris *= uOpacity * smoothstep(0.1, 0.26, lab.x) * (1.0 - smoothstep(uLight.y + 0.2, uLight.y + 0.4, lab.x));
	lab.yz = mix(lab.yz, uColor.yz * 0.4, iris);
	lab.x += iris * 0.4 * clamp(uColor.x - uLight.y, -0.2, 0.3);
	return vec4(fromLab(lab) * color.a, color.a);
}`;

/** Whitens eyes, makes them larger or smaller, and gives their irises a colour. */
export const eye: Retoucher<Eyes> = async (photo, options) => {
	const { mesh, whiten, size, color, opacity } = options;
	const frame = new FaceFrame(mesh, photo);
	// The photo itself stands in when there is nothing to recolour; the comparisons with `photo`
	// further down rely on that.
	const colored =
		whiten || (color && opacity)
			? await recolored(photo, frame, options)
			: photo;
	// The caller gets a bitmap of its own even when nothing changes, so closing the result leaves
	// its photo usable.
	if (!size) return colored === photo ? createImageBitmap(photo) : colored;
	const pulls = eyeLids.map((eye): Pull => {
		const [x, y] = frame.at(...openingOf(eye));
		// A size of 50 gives 0.22, -50 gives -0.22 and 20 gives 0.088, the same across and down so
		// that the eye keeps its proportions.
		const grow = (size / 50) * 0.22;
		return {
			at: [x, y],
			reach: frame.ellipse([0.2, 0.17, 0.2]),
			stretch: [grow, 0, 0, grow],
		};
	});
	const result = await warp(colored, pulls);
	// Only after the warp has finished reading it, and only if it is not the caller's photo.
	if (colored !== photo) colored.close();
	return result;
};

function recolored(
	photo: ImageBitmap,
	frame: FaceFrame,
	{ whiten, color = "#000000", opacity }: Eyes,
): Promise<ImageBitmap> {
	const soft = frame.width * 0.008;
	const part = areaAround(
		frame.points(eyeLids.flatMap(openingOf)),
		frame.width * 0.05,
		photo,
	);
	// With no eye left here both masks stay empty, and the shader then returns every pixel as it
	// was.
	const eyes = seenEyes(frame, photo).filter(
		(eye) => !isEyeClosed(eye, frame, photo),
	);
	const openings = eyes.map(
		(eye) => new Path2D(curve(frame.points(openingOf(eye)), true)),
	);
	// The first point of an iris is its centre and the others lie on its rim. The furthest one
	// sets the radius, as the others may look nearer when the eye is turned.
	const circles = (share: number) =>
		eyes.map(({ iris }) => {
			const [x, y] = frame.at(iris[0] as number);
			const far = frame
				.points(iris.slice(1))
				.map(([endX, endY]) => Math.hypot(endX - x, endY - y));
			const circle = new Path2D();
			circle.arc(x, y, Math.max(...far) * share, 0, Math.PI * 2);
			return circle;
		});
	const irises = circles(1.08);
	const whites = layerOver(part, (context) => {
		for (const opening of openings)
			drawSoftly(context, soft, "#fff", (context) => context.fill(opening));
		// Erases the irises from the openings already filled, which leaves the whites; drawn the
		// other way round, it would erase nothing.
		context.globalCompositeOperation = "destination-out";
		for (const iris of irises)
			drawSoftly(context, soft, "#fff", (context) => context.fill(iris));
	});
	const colors = layerOver(part, (context) => {
		// Both openings go into one path because clips add up: clipping to one eye and then to the
		// other would leave no place to draw.
		const seen = new Path2D();
		for (const opening of openings) seen.addPath(opening);
		context.clip(seen);
		for (const iris of irises)
			drawSoftly(context, soft, "#fff", (context) => context.fill(iris));
		context.globalCompositeOperation = "destination-out";
		for (const pupil of circles(0.4))
			drawSoftly(context, soft, "#fff", (context) => context.fill(pupil));
	});
	// The middle of the lightest quarter stands for the white, as an opening also holds iris,
	// pupil and lashes: of 40 colours, the first 10 after sorting.
	const all = openings.flatMap((opening) => colorsIn(photo, part, opening));
	const lightest = all.sort((a, b) => b[0] - a[0]);
	const iris = irises.flatMap((iris) => colorsIn(photo, part, iris));
	// Reads the pairs after the "#": "#2196f3" becomes 33, 150 and 243.
	const channels = [1, 3, 5].map((at) =>
		Number.parseInt(color.slice(at, at + 2), 16),
	) as [number, number, number];
	// Where no colour could be measured, 0.8 and 0.4 step in; the shader divides by the first, so
	// it must not be zero.
	return redrawPart(photo, {
		part,
		shader,
		layers: { uWhites: whites, uIrises: colors },
		values: {
			uLight: [
				middleOf(lightest.slice(0, Math.ceil(all.length * 0.25)))?.[0] ?? 0.8,
				middleOf(iris)?.[0] ?? 0.4,
				0,
			],
			uWhite: whiteBeside(skinOf(frame, photo)),
			uWhiten: [whiten / 100],
			uColor: labOf(...channels),
			uOpacity: [opacity / 100],
		},
	});
}
