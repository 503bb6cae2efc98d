import { boxBlur } from "../../../mask/boxBlur.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import type { Area, Size } from "../../../render/placement.ts";
import { curve } from "../face/curves.ts";
import { skinOf } from "../face/faceColors.ts";
import { type FaceFrame, outline } from "../face/faceFrame.ts";
import { opacityOf } from "../face/skinShape.ts";
import { areaAround, drawSoftly } from "../face/softLayer.ts";
import { labAt } from "../labColors.ts";
import type { Point } from "../pull.ts";

/** From one end of the brows to the other, just above them. */
const aboveBrows = {
	first: [
		[70, 71],
		[63, 68],
		[105, 104],
		[66, 69],
		[107, 108],
	],
	second: [
		[9, 151],
		[336, 337],
		[296, 299],
		[334, 333],
		[293, 298],
		[300, 301],
	],
};

/** Below each eye, where nothing grows. */
export const cheeks = [
	[111, 117, 118, 101, 205, 50, 123, 116],
	[340, 346, 347, 330, 425, 280, 352, 345],
] as const;

/** From the right eye around the mouth to the left one. */
const belowEyes = [
	...[330, 426, 410, 375, 405, 17, 181, 146, 186, 206, 101, 25, 226],
];

/** Points of the mesh around parts of a face; some lie between two points. */
const edges = {
	face: outline,
	/** All that can be replaced: from above the brows to just inside the edge. */
	whole: [
		...aboveBrows.second,
		...[368, 264, 447, 366, 401, 435, 367, 364, 394, 395, 369, 396, 175],
		...[171, 140, 170, 169, 135, 138, 215, 177, 137, 227, 34, 139],
		...aboveBrows.first,
	],
	/** Brows, eyes, nose and mouth. */
	features: [
		...aboveBrows.first,
		...aboveBrows.second,
		...[383, 372, 340, 280, 425],
		...[410, 375, 405, 17, 181, 146, 186, 205, 50, 111, 143, 156],
	],
	/** From brow to brow, and down to the mouth: what is dark there is no hair from outside. */
	middle: [
		...[46, 70, 63, 105, 66, 107, 9, 336, 296, 334, 293, 300, 276, 446, 255],
		...belowEyes,
	],
	/** The same with room for brows that are drawn up. */
	wideMiddle: [
		...[156, ...aboveBrows.first, ...aboveBrows.second, 383, 446, 255],
		...belowEyes,
	],
	/** Where beards grow, with the mouth. */
	beard: [
		...[2, 326, 423, 425, 411, 435, 397, 379, 152, 150, 172, 215, 187, 205],
		...[203, 97],
	],
	leftCheek: cheeks[0],
	rightCheek: cheeks[1],
} satisfies Record<string, readonly (number | readonly number[])[]>;

const softness = {
	face: 0.01,
	whole: 0.07,
	features: 0.05,
	middle: 0.03,
	wideMiddle: 0.03,
	beard: 0.06,
	leftCheek: 0.02,
	rightCheek: 0.02,
};

export type FacePart = keyof typeof edges;

/** How much of each cell of a photo's part belongs to a part of a face. */
export function facePart(
	name: FacePart,
	frame: FaceFrame,
	{ left, top, width: across, height: down }: Area,
	{ width, height }: Size,
): Float32Array {
	const { context } = readableCanvas({ width, height });
	context.scale(width / across, height / down);
	context.translate(-left, -top);
	const edge = edges[name].map((point): Point => {
		const [x, y] = frame.at(...[point].flat());
		return [x, y];
	});
	drawSoftly(context, frame.width * softness[name], "#fff", (context) =>
		context.fill(new Path2D(curve(edge, true))),
	);
	return opacityOf(context);
}

/** A face is looked at this many pixels wide. */
const faceWidth = 220;
/** Hair or a hand over a cheek is rougher than this part of its light. */
const coverRoughness = 0.04;

/** Whether something hangs before a face, and not only at its edge. */
export const isCovered = (photo: ImageBitmap, frame: FaceFrame): boolean =>
	(["leftCheek", "rightCheek"] as const).some(
		(cheek) => roughnessOf(cheek, photo, frame) > coverRoughness,
	);

/** How much a part of a face differs from place to place. */
function roughnessOf(
	name: "leftCheek" | "rightCheek",
	photo: ImageBitmap,
	frame: FaceFrame,
): number {
	const part = areaAround(frame.points(outline), frame.width * 0.08, photo);
	const size = {
		width: faceWidth,
		height: Math.round((faceWidth * part.height) / part.width),
	};
	const { context } = readableCanvas(size, "high");
	context.drawImage(
		photo,
		part.left,
		part.top,
		part.width,
		part.height,
		0,
		0,
		size.width,
		size.height,
	);
	const { data } = context.getImageData(0, 0, size.width, size.height);
	const lights = Float32Array.from(
		{ length: size.width * size.height },
		(_, at) => labAt(data, at)[0],
	);
	const around = boxBlur(lights, size.width, size.height, 3);
	let [all, sum] = [0, 0];
	for (const [at, share] of facePart(name, frame, part, size).entries()) {
		all += share;
		sum += share * Math.abs((lights[at] as number) - (around[at] as number));
	}
	return sum / (skinOf(frame, photo)[0] * all);
}
