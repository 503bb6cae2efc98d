import { sizeWithin } from "../render/placement.ts";
import { boxBlur } from "./boxBlur.ts";
import { type Colors, readColors } from "./colors.ts";
import { readMask } from "./maskPicture.ts";

/** The colours of what a mask covers, and of what surrounds it; each goes on beneath the other. */
interface OwnColors {
	inside: Colors;
	outside: Colors;
}

/** Colours change slowly enough beneath an edge to be worked out this small. */
const longestSide = 320;

/**
 * Where a mask is half see-through (hair, fur, a soft edge), a photo shows a mixture of two
 * colours. This tells both of them by what lies around (estimation by fusing blurs, Forte 2021).
 */
export function ownColors(
	photo: ImageBitmap,
	mask: OffscreenCanvas,
): OwnColors {
	const size = sizeWithin(photo, longestSide);
	const colors = readColors(photo, size);
	const { alpha } = readMask(mask, size);
	const shares = Float32Array.from(alpha, (value) => value / 255);
	const around = estimate(colors, shares, colors, colors, 32);
	return estimate(colors, shares, around.inside, around.outside, 3);
}

function estimate(
	photo: Colors,
	shares: Float32Array,
	inside: Colors,
	outside: Colors,
	radius: number,
): OwnColors {
	const { width, height } = photo;
	const blur = (values: Float32Array) => boxBlur(values, width, height, radius);
	const blurredShares = blur(shares);
	const estimateChannel = (name: "red" | "green" | "blue") => {
		const own = new Float32Array(shares.length);
		const other = new Float32Array(shares.length);
		for (let at = 0; at < own.length; at++) {
			const share = shares[at] as number;
			own[at] = share * (inside[name][at] as number);
			other[at] = (1 - share) * (outside[name][at] as number);
		}
		const [ownAround, otherAround] = [blur(own), blur(other)];
		for (let at = 0; at < own.length; at++) {
			const share = shares[at] as number;
			const around = blurredShares[at] as number;
			const front = (ownAround[at] as number) / (around + 1e-5);
			const back = (otherAround[at] as number) / (1 - around + 1e-5);
			const mixed = share * front + (1 - share) * back;
			const rest = (photo[name][at] as number) - mixed;
			own[at] = Math.min(1, Math.max(0, front + share * rest));
			other[at] = Math.min(1, Math.max(0, back + (1 - share) * rest));
		}
		return [own, other] as const;
	};
	const red = estimateChannel("red");
	const green = estimateChannel("green");
	const blue = estimateChannel("blue");
	return {
		inside: { width, height, red: red[0], green: green[0], blue: blue[0] },
		outside: { width, height, red: red[1], green: green[1], blue: blue[1] },
	};
}
