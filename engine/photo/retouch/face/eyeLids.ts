import { colorsIn, middleOf } from "./colorsIn.ts";
import { band } from "./curves.ts";
import { skinOf } from "./faceColors.ts";
import type { FaceFrame } from "./faceFrame.ts";
import { areaAround } from "./softLayer.ts";

/** The edges of an eye's opening, from the nose outwards, and its iris, the centre first. */
export interface EyeLids {
	upper: readonly number[];
	lower: readonly number[];
	iris: readonly number[];
}

/** Left and right of the viewer. */
export const eyeLids: readonly [EyeLids, EyeLids] = [
	{
		upper: [133, 173, 157, 158, 159, 160, 161, 246, 33],
		lower: [133, 155, 154, 153, 145, 144, 163, 7, 33],
		iris: [468, 469, 470, 471, 472],
	},
	{
		upper: [362, 398, 384, 385, 386, 387, 388, 466, 263],
		lower: [362, 382, 381, 380, 374, 373, 390, 249, 263],
		iris: [473, 474, 475, 476, 477],
	},
];

/** The whole edge of an eye's opening. */
export const openingOf = ({ upper, lower }: EyeLids) => [
	...upper,
	...lower.slice(1, -1).toReversed(),
];

/** Whether a lid covers an eye: then it is dark below, where the lashes meet, and not above. */
export function isEyeClosed(
	{ upper, lower }: EyeLids,
	frame: FaceFrame,
	photo: ImageBitmap,
): boolean {
	const [above, below] = [frame.points(upper), frame.points(lower)];
	const part = areaAround([...above, ...below], 0, photo);
	const lightAt = (edge: typeof above, other: typeof above) => {
		const shape = new Path2D(band(edge, other, 0.35));
		return middleOf(colorsIn(photo, part, shape))?.[0] ?? 0;
	};
	const rise = lightAt(below, above) - lightAt(above, below);
	return rise < -0.12 * skinOf(frame, photo)[0];
}
