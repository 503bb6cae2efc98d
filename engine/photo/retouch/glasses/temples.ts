import { colorsIn, middleOf } from "../face/mesh/colorsIn.ts";
import { curve } from "../face/mesh/curves.ts";
import { skinOf } from "../face/mesh/faceColors.ts";
import { type FaceFrame, outline, type Way } from "../face/mesh/faceFrame.ts";
import { areaAround } from "../face/mesh/softLayer.ts";
import type { Lab } from "../labColors.ts";
import type { Point } from "../pull.ts";
import type { GlassesFrame } from "./glassesFrame.ts";

/** Points before the ears, left and right of the viewer. */
const ears = [234, 454] as const;
const samples = 12;
/** Whatever is shorter hides behind the rims: parts of the face's width. */
const shortestShare = 0.1;
/** Where ears are, from those points on: outwards, down and out of the face. */
const earPlaces = [-0.06, 0, 0.06].flatMap((down) =>
	[0.02, 0.06].map((across): Way => [across, down, -1.2 * across]),
);

export interface Temple {
	/** From the front of the glasses to where it is no longer seen. */
	from: Point;
	to: Point;
	/** Hair lies over its end. */
	fades: boolean;
}

/** The side piece on one side, as far as it is seen; nothing when the head stands before it. */
export function templeOf(
	photo: ImageBitmap,
	glasses: GlassesFrame,
	side: 0 | 1,
	[x, y]: Point,
): Temple | undefined {
	const { face } = glasses;
	const outwards = side ? 1 : -1;
	const from = glasses.place(x * outwards, y, 0.01);
	const [earX, earY] = face.at(ears[side]);
	const ear = glasses.ear(side);
	const [acrossX, acrossY] = face.way([outwards, 0, 0]);
	const length = (ear[0] - from[0]) * acrossX + (ear[1] - from[1]) * acrossY;
	if (length < shortestShare * face.width * Math.hypot(acrossX, acrossY))
		return undefined;
	const isInPhoto =
		Math.min(...ear) > 0 && ear[0] < photo.width && ear[1] < photo.height;
	if (!isInPhoto) return { from, to: ear, fades: false };
	const skin = skinOf(face, photo);
	const seen = earPlaces.filter(([x, y, out]) => {
		const [across, down] = face.way([outwards * x, y, out]);
		const color = colorAt(photo, face, [earX + across, earY + down]);
		// Light shines through ears.
		const glows = color[0] > skin[0] * 0.8 && color[1] > skin[1];
		return glows || isSkin(color, skin);
	});
	if (seen.length * 2 > earPlaces.length)
		return { from, to: ear, fades: false };
	// Long hair covers it from where the skin ends for good: before that are brows and strands.
	const along = (share: number): Point => [
		from[0] + (ear[0] - from[0]) * share,
		from[1] + (ear[1] - from[1]) * share,
	];
	let step = samples;
	while (step > 1 && !isSkin(colorAt(photo, face, along(step / samples)), skin))
		step--;
	return { from, to: along(Math.min(1, (step + 1) / samples)), fades: true };
}

function colorAt(photo: ImageBitmap, face: FaceFrame, [x, y]: Point): Lab {
	const radius = face.width * 0.02;
	const spot = new Path2D();
	spot.arc(x, y, radius, 0, Math.PI * 2);
	const part = areaAround([[x, y]], radius, photo);
	return middleOf(colorsIn(photo, part, spot)) ?? [0, 0, 0];
}

const isSkin = ([light, red, yellow]: Lab, skin: Lab) =>
	light > skin[0] * 0.55 &&
	light < skin[0] * 1.4 &&
	Math.hypot(red - skin[1], yellow - skin[2]) < 0.055 &&
	// Fair hair is as light as skin.
	yellow - red - (skin[2] - skin[1]) < 0.035;

/** What the head covers. */
export const headOf = (face: FaceFrame) =>
	new Path2D(curve(face.points(outline), true));
