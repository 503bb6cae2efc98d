import { readColors } from "../../../mask/colors.ts";

const size = { width: 32, height: 32 };
const upperRows = 5;
const leastSkyShare = 0.5;

/** Whether a photo shows a bright sky: no lamp outshines that. */
export function isUnderSky(photo: ImageBitmap): boolean {
	const { red, blue } = readColors(photo, size);
	const cells = size.width * upperRows;
	const sky = blue
		.subarray(0, cells)
		.filter((value, at) => value > 0.6 && value >= 0.97 * (red[at] as number));
	return sky.length > cells * leastSkyShare;
}
