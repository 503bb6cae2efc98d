import { boxBlur } from "../../../mask/boxBlur.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import { redrawPart } from "../../../render/graphics/redrawPart.ts";
import type { Area, Size } from "../../../render/placement.ts";
import { readBeside } from "../../file/readPhoto.ts";
import type { Lab } from "../face/colorsIn.ts";
import { curve } from "../face/curves.ts";
import { skinOf } from "../face/faceColors.ts";
import { FaceFrame, type FaceMesh, outline } from "../face/faceFrame.ts";
import { opacityOf, skinShape } from "../face/skinShape.ts";
import { areaAround, drawSoftly } from "../face/softLayer.ts";
import { labColors, labOf } from "../labColors.ts";
import type { Point } from "../pull.ts";
import type { Retoucher } from "../retoucher.ts";
import { type FaceMap, faceMap } from "./faceMap.ts";
import { matchTones, type Tones } from "./matchTones.ts";

export interface FaceSwap {
	/** The face that is replaced. */
	mesh: FaceMesh;
	/** A photo with the other one, and where it is there. */
	path: string;
	face: FaceMesh;
}

const cellsAcross = 256;
/** Just inside the edge of a face, from above the brows clockwise; some lie between two points. */
const innerEdge = [
	...[
		[9, 151],
		[336, 337],
		[296, 299],
		[334, 333],
		[293, 298],
		[300, 301],
	],
	...[368, 264, 447, 366, 401, 435, 367, 364, 394, 395, 369, 396, 175],
	...[171, 140, 170, 169, 135, 138, 215, 177, 137, 227, 34, 139],
	...[
		[70, 71],
		[63, 68],
		[105, 104],
		[66, 69],
		[107, 108],
	],
];

/** Around brows, eyes, nose and mouth. */
const featuresEdge = [
	...[70, 63, 105, 66, 107, 9, 336, 296, 334, 293, 300, 340, 280, 425],
	...[410, 375, 405, 17, 181, 146, 186, 205, 50, 111],
];

/** Where beards grow, with the mouth. */
const beardEdge = [
	...[2, 326, 423, 425, 411, 435, 397, 379, 152, 150, 172, 215, 187, 205],
	...[203, 97],
];
/** Beards are rougher than this part of the cheeks' light. */
const beardRoughness = 0.023;

const shader = `${labColors}
uniform sampler2D uOther, uWay, uTone, uHue;
uniform float uLight;
vec4 redraw(vec2 place) {
	vec4 color = photoAt(place);
	vec2 tone = texture(uTone, place).xy;
	if (tone.y <= 0.0 || color.a <= 0.0) return color;
	vec3 lab = toLab(texture(uOther, place + texture(uWay, place).xy).rgb);
	lab.x *= exp(tone.x);
	// Brows and pupils have little colour to change.
	lab.yz += texture(uHue, place).xy * clamp(lab.x / uLight, 0.0, 1.1);
	return vec4(mix(color.rgb / color.a, fromLab(lab), tone.y) * color.a, color.a);
}`;

/** Gives somebody the face of another photo, in the light of this one. */
export const faceSwap: Retoucher<FaceSwap> = async (
	photo,
	{ mesh, path, face },
	openFile,
	isWide,
) => {
	const onto = new FaceFrame(mesh, photo);
	const other = await readBeside(await openFile(path), isWide);
	const { width, height } = other;
	const own = new FaceFrame(face, { width, height });
	const from = areaAround(own.points(outline), own.width * 0.1, other);
	// As large as it is seen, so that it is no crisper than what surrounds it.
	const scale = Math.min(1, (onto.width / own.width) * 1.1);
	const uOther = cutOut(other, from, scale);
	const ownSkin = skinOf(own, other);
	other.close();
	const part = areaAround(onto.points(outline), onto.width * 0.08, photo);
	const size = {
		width: cellsAcross,
		height: Math.round((cellsAcross * part.height) / part.width),
	};
	const map = faceMap(own, onto, from, part, size);
	const layers = layersOf(photo, onto, part, map, uOther, own, from, ownSkin);
	return redrawPart(photo, {
		part,
		shader,
		layers: { uOther, ...layers },
		values: { uLight: [skinOf(onto, photo)[0]] },
	});
};

function cutOut(
	picture: ImageBitmap,
	{ left, top, width, height }: Area,
	scale: number,
): OffscreenCanvas {
	const size = {
		width: Math.max(2, Math.round(width * scale)),
		height: Math.max(2, Math.round(height * scale)),
	};
	const { canvas, context } = readableCanvas(size, "high");
	context.drawImage(
		picture,
		...([left, top, width, height] as const),
		...([0, 0, size.width, size.height] as const),
	);
	return canvas;
}

function layersOf(
	photo: ImageBitmap,
	onto: FaceFrame,
	part: Area,
	map: FaceMap,
	other: OffscreenCanvas,
	own: FaceFrame,
	from: Area,
	ownSkin: Lab,
) {
	const { width, height, places, covered } = map;
	const flat = skinShape(own, from, map);
	const ownShape = covered.map(
		(is, at) => is * (flat[cellAt(map, at)] as number),
	);
	const below = tonesOf(cutOut(photo, part, width / part.width), map);
	const above = tonesAt(other, map);
	const skin = skinOf(onto, photo);
	const isBare = bareSkin(below, skin);
	const isOwnBare = bareSkin(above, ownSkin);
	const shape = shapeOf(onto, part, map, innerEdge, 0.07);
	const features = shapeOf(onto, part, map, featuresEdge, 0.05);
	const beard = shapeOf(onto, part, map, beardEdge, 0.06);
	const isBearded = ([lights]: Tones, light: number) =>
		roughnessIn(beard, features, lights, map) > beardRoughness * light;
	const hasBeard = isBearded(below, skin[0]);
	const bringsBeard = isBearded(above, ownSkin[0]);
	const inside = boxBlur(covered, width, height, 3);
	const [bare, ownBare] = [isBare, isOwnBare].map((skin) =>
		boxBlur(skin, width, height, 3).map((share) => between(share, 0.8, 1)),
	) as [Float32Array, Float32Array];
	const shares = shape.map((share, at) => {
		const chin = beard[at] as number;
		// Hair stays where it is, a beard with the mouth in it; a new beard comes along.
		const free =
			Math.max(bare[at] as number, hasBeard ? 0 : chin) *
			Math.max(ownBare[at] as number, bringsBeard ? chin : 0);
		return (
			share *
			between(inside[at] as number, 0.7, 1) *
			Math.max(features[at] as number, free) *
			(hasBeard ? 1 - chin : 1)
		);
	});
	// Shade is skin, too, but what is well lit tells more; beards tell nothing.
	const told = (shape: Float32Array, bare: Float32Array, isBearded: boolean) =>
		shape.map(
			(share, at) =>
				share *
				(0.12 + 0.88 * (bare[at] as number)) *
				(isBearded
					? 1 - (beard[at] as number) * (1 - (bare[at] as number))
					: 1),
		);
	const [light, red, yellow] = matchTones(
		above,
		below,
		told(ownShape, isOwnBare, bringsBeard),
		told(skinShape(onto, part, map), isBare, hasBeard),
		map,
	);
	const pairs = (of: (at: number) => readonly [number, number]) => {
		const numbers = new Float32Array(width * height * 2);
		for (let at = 0; at < width * height; at++) numbers.set(of(at), at * 2);
		return { width, height, numbers };
	};
	return {
		uWay: pairs((at) =>
			covered[at]
				? [
						(places[at * 2] as number) - ((at % width) + 0.5) / width,
						(places[at * 2 + 1] as number) -
							(Math.floor(at / width) + 0.5) / height,
					]
				: [0, 0],
		),
		uTone: pairs((at) => [light[at] as number, shares[at] as number]),
		uHue: pairs((at) => [red[at] as number, yellow[at] as number]),
	};
}

function tonesOf(canvas: OffscreenCanvas, { width, height }: Size): Tones {
	const { context } = readableCanvas({ width, height }, "high");
	context.drawImage(canvas, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	return tones(width * height, (cell) => cell * 4, data);
}

/** The colours of the other face where they will be seen. */
function tonesAt(other: OffscreenCanvas, map: FaceMap) {
	const { width, height } = map;
	const size = { width, height };
	const { context } = readableCanvas(size, "high");
	context.drawImage(other, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	return tones(width * height, (cell) => cellAt(map, cell) * 4, data);
}

/** Which cell of the other face, spread over as many cells, is seen in one. */
function cellAt({ width, height, places }: FaceMap, cell: number): number {
	const inside = (at: number, length: number) =>
		Math.max(0, Math.min(length - 1, Math.floor(at * length)));
	const [x, y] = [places[cell * 2], places[cell * 2 + 1]] as [number, number];
	return inside(y, height) * width + inside(x, width);
}

function tones(
	count: number,
	pixelOf: (cell: number) => number,
	data: Uint8ClampedArray,
): Tones {
	const result = [0, 1, 2].map(() => new Float32Array(count));
	for (let cell = 0; cell < count; cell++) {
		const at = pixelOf(cell);
		const lab = labOf(
			data[at] as number,
			data[at + 1] as number,
			data[at + 2] as number,
		);
		for (const [index, value] of lab.entries())
			(result[index] as Float32Array)[cell] = value;
	}
	return result as [Float32Array, Float32Array, Float32Array];
}

const between = (value: number, from: number, to: number) =>
	Math.max(0, Math.min(1, (value - from) / (to - from)));

/** How much the light of a part of a face differs from place to place, without its features. */
function roughnessIn(
	part: Float32Array,
	features: Float32Array,
	lights: Float32Array,
	{ width, height }: Size,
): number {
	const around = boxBlur(lights, width, height, 3);
	let [all, sum] = [0, 0];
	for (const [at, share] of part.entries()) {
		const counts = share * (1 - (features[at] as number));
		all += counts;
		sum += counts * Math.abs((lights[at] as number) - (around[at] as number));
	}
	return sum / (all || 1);
}

/** How much each cell looks like this skin, also in the shade. */
const bareSkin = ([lights, reds, yellows]: Tones, [light, red, yellow]: Lab) =>
	lights.map((own, at) => {
		const far = Math.hypot(
			(reds[at] as number) - red,
			(yellows[at] as number) - yellow,
		);
		const lit = own / light;
		return (
			between(lit, 0.55, 0.75) *
			(1 - between(lit, 1.25, 1.4)) *
			(1 - between(far, 0.06, 0.1))
		);
	});

/** How much of each cell some points of the mesh enclose. */
function shapeOf(
	frame: FaceFrame,
	part: Area,
	{ width, height }: Size,
	points: readonly (number | readonly number[])[],
	softness: number,
): Float32Array {
	const { context } = readableCanvas({ width, height });
	context.scale(width / part.width, height / part.height);
	context.translate(-part.left, -part.top);
	const edge = points.map((point): Point => {
		const [x, y] = frame.at(...[point].flat());
		return [x, y];
	});
	drawSoftly(context, frame.width * softness, "#fff", (context) =>
		context.fill(new Path2D(curve(edge, true))),
	);
	return opacityOf(context);
}
