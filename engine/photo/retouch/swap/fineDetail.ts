import { boxBlur } from "../../../mask/boxBlur.ts";
import { readableCanvas } from "../../../media/readableCanvas.ts";
import { eyeLids } from "../face/eyeLids.ts";
import type { FaceFrame } from "../face/faceFrame.ts";
import { labAt } from "../labColors.ts";

/** Parts of a face that are looked at: their length in widths of it, and at most in pixels. */
const [eyeSide, mostOfEye] = [0.4, 160];
const [cheekSide, mostOfCheek] = [0.14, 64];
/** The fronts of both cheeks. */
const cheeks = [50, 280];

/** How a face looks up close, where it is drawn `scale` times as large as in its photo. */
export interface FineDetail {
	/** How much its eyes have of what only pixels side by side can show. */
	crispness: number;
	/** How much the lightness of skin differs from pixel to pixel. */
	grain: number;
}

export function fineDetail(
	photo: ImageBitmap,
	frame: FaceFrame,
	scale: number,
): FineDetail {
	const look = (point: number, length: number, most: number) => {
		const side = Math.max(
			4,
			Math.round(Math.min(most, length * frame.width * scale)),
		);
		const [x, y] = frame.at(point);
		const { context } = readableCanvas({ width: side, height: side }, "high");
		const half = side / scale / 2;
		const place = [x - half, y - half, half * 2, half * 2] as const;
		context.drawImage(photo, ...place, 0, 0, side, side);
		const { data } = context.getImageData(0, 0, side, side);
		const lights = Float32Array.from(
			{ length: side * side },
			(_, at) => labAt(data, at)[0],
		);
		const near = boxBlur(lights, side, side, 1);
		return {
			fine: differenceOf(lights, near),
			coarse: differenceOf(near, boxBlur(near, side, side, 2)),
		};
	};
	const eyes = eyeLids.map(({ iris }) =>
		look(iris[0] as number, eyeSide, mostOfEye),
	);
	const skin = cheeks.map((point) => look(point, cheekSide, mostOfCheek).fine);
	const sum = (of: readonly number[]) => of.reduce((a, b) => a + b, 0);
	return {
		crispness:
			sum(eyes.map(({ fine }) => fine)) /
			Math.max(1e-3, sum(eyes.map(({ coarse }) => coarse))),
		grain: Math.min(...skin),
	};
}

const differenceOf = (one: Float32Array, two: Float32Array): number =>
	Math.sqrt(
		one.reduce(
			(sum, value, at) => sum + (value - (two[at] as number)) ** 2,
			0,
		) / one.length,
	);
