import { boxBlur } from "../../../mask/boxBlur.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import type { Area } from "../../../render/placement.ts";
import type { FaceFrame } from "../face/faceFrame.ts";
import { skinShape } from "../face/skinShape.ts";
import { type Lab, labAt } from "../labColors.ts";
import type { FaceMap } from "./faceMap.ts";
import { facePart } from "./faceParts.ts";
import { hairOver } from "./hairOver.ts";
import { skinTones, type Tones } from "./skinTones.ts";

/** A face and the part of its photo around it. */
export interface SeenFace {
	frame: FaceFrame;
	part: Area;
	picture: OffscreenCanvas;
	skin: Lab;
	isBearded: boolean;
}

/** For each cell: where the other face is seen, in which light, and how much of it. */
export function blendFaces(other: SeenFace, here: SeenFace, map: FaceMap) {
	const { width, height, places, covered } = map;
	const count = width * height;
	const part = (name: Parameters<typeof facePart>[0]) =>
		facePart(name, here.frame, here.part, map);
	const [whole, features, beard] = [
		part("whole"),
		part("features"),
		part("beard"),
	];
	const below = tonesOf(here.picture, map, (cell) => cell);
	const above = tonesOf(other.picture, map, (cell) => cellAt(map, cell));
	const [isBare, isOtherBare] = [
		bareSkin(below, here.skin),
		bareSkin(above, other.skin),
	];
	const soft = (shares: Float32Array) => boxBlur(shares, width, height, 3);
	const [inside, free, otherFree] = [
		soft(covered).map((share) => between(share, 0.7, 1)),
		soft(isBare).map((share) => between(share, 0.8, 1)),
		soft(isOtherBare).map((share) => between(share, 0.8, 1)),
	];
	const middle = part("middle");
	const hair = hairOver(whole, middle, isBare, map);
	// Strands beside the eyes would come along as streaks.
	const otherHair = hairOver(whole, middle, isOtherBare, map);
	// Shade is skin, too, but what is well lit tells more; beards tell nothing.
	const told = (
		shape: Float32Array,
		bare: Float32Array,
		{ isBearded }: SeenFace,
	) =>
		shape.map((share, at) => {
			const own = bare[at] as number;
			const hair = isBearded ? (beard[at] as number) * (1 - own) : 0;
			return share * (0.12 + 0.88 * own) * (1 - hair);
		});
	const flat = skinShape(other.frame, other.part, map);
	const otherShape = covered.map(
		(is, at) => is * (flat[cellAt(map, at)] as number),
	);
	const shape = skinShape(here.frame, here.part, map);
	const light = skinTones(above, told(otherShape, isOtherBare, other), map);
	const wanted = skinTones(below, told(shape, isBare, here), map);

	// Beards are darker than skin: what is brighter shines from behind the other face.
	const otherBeard = soft(
		above[0].map(
			(own, at) => 1 - between(own / (light[0][at] as number), 1.1, 1.3),
		),
	).map((share) => (other.isBearded ? between(share, 0.8, 1) : 0));
	const shares = whole.map((share, at) => {
		const chin = (beard[at] as number) * (1 - (hair[at] as number));
		const strand = (otherHair[at] as number) * (1 - (beard[at] as number));
		const clear = (1 - (hair[at] as number)) * (1 - strand);
		// Hair stays where it is, a beard with the mouth in it; a new beard comes along.
		const skin =
			Math.max(free[at] as number, here.isBearded ? 0 : chin) *
			Math.max(otherFree[at] as number, chin * (otherBeard[at] as number));
		return (
			share *
			(inside[at] as number) *
			Math.max((features[at] as number) * clear, skin) *
			(here.isBearded ? 1 - chin : 1)
		);
	});

	const pairs = (of: (at: number) => readonly [number, number]) => {
		const numbers = new Float32Array(count * 2);
		for (let at = 0; at < count; at++) numbers.set(of(at), at * 2);
		return { width, height, numbers };
	};
	const change = (axis: 1 | 2, at: number) =>
		(wanted[axis][at] as number) - (light[axis][at] as number);
	return {
		uWay: pairs((at) => {
			if (!covered[at]) return [0, 0];
			const [x, y] = [places[at * 2], places[at * 2 + 1]] as [number, number];
			const [column, row] = [at % width, Math.floor(at / width)];
			return [x - (column + 0.5) / width, y - (row + 0.5) / height];
		}),
		uLight: pairs((at) => [light[0][at] as number, wanted[0][at] as number]),
		uHue: pairs((at) => [change(1, at), change(2, at)]),
		uShare: pairs((at) => [shares[at] as number, 0]),
	};
}

/** Which cell of the other face, spread over as many cells, is seen in one. */
function cellAt({ width, height, places }: FaceMap, cell: number): number {
	const inside = (at: number, length: number) =>
		Math.max(0, Math.min(length - 1, Math.floor(at * length)));
	const [x, y] = [places[cell * 2], places[cell * 2 + 1]] as [number, number];
	return inside(y, height) * width + inside(x, width);
}

/** The colours of a picture, each cell from one of as many that it is spread over. */
function tonesOf(
	picture: OffscreenCanvas,
	{ width, height }: FaceMap,
	from: (cell: number) => number,
): Tones {
	const { context } = readableCanvas({ width, height }, "high");
	context.drawImage(picture, 0, 0, width, height);
	const { data } = context.getImageData(0, 0, width, height);
	const count = width * height;
	const tones: Tones = [
		new Float32Array(count),
		new Float32Array(count),
		new Float32Array(count),
	];
	for (let cell = 0; cell < count; cell++) {
		for (const [index, value] of labAt(data, from(cell)).entries())
			(tones[index] as Float32Array)[cell] = value;
	}
	return tones;
}

const between = (value: number, from: number, to: number) =>
	Math.max(0, Math.min(1, (value - from) / (to - from)));

/** How much each cell looks like this skin where that is well lit. */
const bareSkin = (
	[lights, reds, yellows]: Tones,
	[light, red, yellow]: Lab,
): Float32Array =>
	lights.map((own, at) => {
		const lit = own / light;
		const far = Math.hypot(
			(reds[at] as number) - red,
			(yellows[at] as number) - yellow,
		);
		return (
			between(lit, 0.55, 0.75) *
			(1 - between(lit, 1.25, 1.4)) *
			(1 - between(far, 0.06, 0.1))
		);
	});
