import { type Eye, eyes } from "./makeUp/makeUpParts.ts";
import { colorsIn } from "./mesh/colorsIn.ts";
import { curve } from "./mesh/curves.ts";
import { isEyeClosed, openingOf } from "./mesh/eyeLids.ts";
import { colorWithin } from "./mesh/faceColors.ts";
import type { FaceFrame } from "./mesh/faceFrame.ts";
import { areaAround } from "./mesh/softLayer.ts";

/** By its white, its iris and its lashes, an eye has so much contrast (see `contrastOf`) … */
const clearContrast = 0.25;
/** … and where the other one should be, hair has less than this share of it. */
const hiddenContrastShare = 0.6;
/** An iris is darker than the lids: it has less than this share of their light. */
const mostIrisLight = 0.9;

/** Those eyes of a face that can be seen: hair hides one, or the nose of a face that is turned away. */
export function seenEyes(frame: FaceFrame, photo: ImageBitmap): readonly Eye[] {
	const contrasts = eyes.map((eye) => contrastOf(eye, frame, photo));
	const lightOf = (points: readonly number[]) =>
		colorWithin(frame, photo, points)[0];
	return eyes.filter((eye, at) => {
		const other = contrasts[1 - at] as number;
		if (
			other < clearContrast ||
			(contrasts[at] as number) > hiddenContrastShare * other
		)
			return true;
		const iris = lightOf(eye.iris.slice(1));
		const lids = [
			[...eye.fold, ...eye.above.toReversed()],
			[...eye.lower, ...eye.below.toReversed()],
		];
		return (
			lids.some((lid) => iris < mostIrisLight * lightOf(lid)) ||
			isEyeClosed(eye, frame, photo)
		);
	});
}

/** How much the light in an eye's opening varies, as a share of it. */
function contrastOf(eye: Eye, frame: FaceFrame, photo: ImageBitmap): number {
	const edge = frame.points(openingOf(eye));
	const shape = new Path2D(curve(edge, true));
	const lights = colorsIn(photo, areaAround(edge, 0, photo), shape).map(
		([light]) => light,
	);
	const mean = lights.reduce((sum, light) => sum + light, 0) / lights.length;
	const spread = lights.reduce((sum, light) => sum + (light - mean) ** 2, 0);
	return Math.sqrt(spread / lights.length) / mean;
}
