import { boxBlur } from "../../mask/boxBlur.ts";
import { readMask } from "../../mask/maskPicture.ts";
import { sizeWithin } from "../../render/placement.ts";
import { highestIn } from "../ground/highestIn.ts";

/** So large is the mask looked at. */
const longestSide = 512;
/** Letters leave nothing of a line when they cover a square as high as this share of it. */
const solidShare = 0.5;

/** Whether letters go with all that is between them, as those with a glow do: a band is left then. */
export function isBand(mask: OffscreenCanvas): boolean {
	const size = sizeWithin(mask, longestSide);
	const { width, height, alpha } = readMask(mask, size);
	const covers = Float32Array.from(alpha, (share) => Number(share > 127));
	const radius = Math.ceil((highestIn(mask, size) * solidShare) / 2);
	return boxBlur(covers, width, height, radius).some((share) => share > 0.99);
}
