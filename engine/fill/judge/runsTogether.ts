import type { MaskPicture } from "../../mask/maskPicture.ts";
import type { Raster } from "../raster.ts";

/** So far from its edge, in pixels, a hole shows nothing but its filling. */
const edgePixels = 2;
const leastPlaces = 100;
/** Nearly all that was filled has so different light, of 255, … */
const nearlyAll = 0.05;
const leastRangeLevels = 60;
/** … and hardly anywhere it changes by more than this share of that within two pixels. */
const clearestEdges = 0.97;
const mostEdgeShare = 0.4;

/**
 * Whether light and dark run into each other where a photo was filled. In the sky and before a
 * blurred background they do so anyway: it is only asked where there are edges all around.
 */
export function runsTogether(
	{ width, height, data }: Raster,
	{ alpha }: MaskPicture,
): boolean {
	const isInside = (at: number) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		if (Math.min(x, y, width - 1 - x, height - 1 - y) < edgePixels)
			return false;
		for (let down = -edgePixels; down <= edgePixels; down++)
			for (let right = -edgePixels; right <= edgePixels; right++)
				if ((alpha[at + down * width + right] as number) < 200) return false;
		return true;
	};
	const places = [...alpha.keys()].filter(isInside);
	if (places.length < leastPlaces) return false;
	const lightAt = (at: number) =>
		((data[at * 4] as number) +
			2 * (data[at * 4 + 1] as number) +
			(data[at * 4 + 2] as number)) /
		4;
	const sorted = (valueAt: (at: number) => number) => {
		const values = Float32Array.from(places, valueAt).sort();
		return (share: number) =>
			values[Math.floor(share * (values.length - 1))] as number;
	};
	const light = sorted(lightAt);
	const range = light(1 - nearlyAll) - light(nearlyAll);
	const change = sorted((at) =>
		Math.max(
			Math.abs(lightAt(at - 1) - lightAt(at + 1)),
			Math.abs(lightAt(at - width) - lightAt(at + width)),
		),
	);
	return (
		range > leastRangeLevels && change(clearestEdges) < mostEdgeShare * range
	);
}
