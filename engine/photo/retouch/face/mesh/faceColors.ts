import type { Lab } from "../../labColors.ts";
import { colorsIn, middleOf } from "./colorsIn.ts";
import { curve } from "./curves.ts";
import type { FaceFrame } from "./faceFrame.ts";
import { areaAround } from "./softLayer.ts";

/** Of people of all kinds, by day; their lightness is that of a good photo. */
export const daylitSkin: Lab = [0.75, 0.035, 0.055];

/** The fronts of both cheeks. */
const cheeks = [50, 101, 205, 425, 330, 280];

/** The colour within some points of the mesh. */
export function colorWithin(
	frame: FaceFrame,
	photo: ImageBitmap,
	points: readonly number[],
): Lab {
	const places = frame.points(points);
	const part = areaAround(places, 0, photo);
	const shape = new Path2D(curve(places, true));
	return middleOf(colorsIn(photo, part, shape)) ?? [0.7, 0.03, 0.05];
}

export const skinOf = (frame: FaceFrame, photo: ImageBitmap): Lab =>
	colorWithin(frame, photo, cheeks);

/** What white looks like beside this skin: as red and yellow as the light of the photo. */
export const whiteBeside = ([, , yellow]: Lab) =>
	[0, 0.004 + 0.7 * Math.max(0, yellow - daylitSkin[2])] as const;
