import { colorsIn } from "./colorsIn.ts";
import { curve } from "./curves.ts";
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

/** So little of a closed eye is anything else than the skin of its lid. */
const leastEyeShare = 0.06;

/** Whether a lid covers an eye. */
export function isEyeClosed(
	eye: EyeLids,
	frame: FaceFrame,
	photo: ImageBitmap,
): boolean {
	const edge = frame.points(openingOf(eye));
	const shape = new Path2D(curve(edge, true));
	const colors = colorsIn(photo, areaAround(edge, 0, photo), shape);
	const [light, red, yellow] = skinOf(frame, photo);
	const seen = colors.filter(
		(color) =>
			color[0] < 0.65 * light ||
			Math.hypot(color[1] - red, color[2] - yellow) > 0.035,
	);
	return seen.length < leastEyeShare * colors.length;
}
