import { boxBlur } from "../../mask/boxBlur.ts";
import type { Raster } from "../raster.ts";

/** So far around a place its surroundings tell how light it is, by the picture's height … */
const nearShare = 0.03;
/** … or twice as far, and so on, where less of them is known than this share. */
const leastKnown = 0.15;
/** What differs by more is something else. */
const mostChangeLevels = 40;

/**
 * By how much one picture of a scene is lighter than another, softly, by red, green and blue.
 * Where not both are known, their surroundings tell.
 */
export function lightChange(
	{ width, height, data }: Raster,
	other: Raster,
	isKnown: (at: number) => boolean,
): Float32Array[] {
	const weights = new Float32Array(width * height);
	const changes = [0, 1, 2].map(() => new Float32Array(width * height));
	for (let at = 0; at < weights.length; at++) {
		if (!isKnown(at)) continue;
		const apart = [0, 1, 2].map(
			(part) =>
				(data[at * 4 + part] as number) - (other.data[at * 4 + part] as number),
		);
		if (apart.some((value) => Math.abs(value) > mostChangeLevels)) continue;
		weights[at] = 1;
		for (const [part, value] of apart.entries())
			(changes[part] as Float32Array)[at] = value;
	}
	const light = changes.map((values) => new Float32Array(values.length));
	const isOpen = new Uint8Array(weights.length).fill(1);
	for (let reach = nearShare * height; reach < 2 * height; reach *= 2) {
		const blur = (values: Float32Array) =>
			boxBlur(values, width, height, Math.ceil(reach));
		const known = blur(weights);
		if (!known.some((share, at) => isOpen[at] && share > leastKnown)) continue;
		const means = changes.map(blur);
		for (const [at, share] of known.entries()) {
			if (!isOpen[at] || share <= leastKnown) continue;
			isOpen[at] = 0;
			for (const [part, values] of light.entries())
				values[at] = ((means[part] as Float32Array)[at] as number) / share;
		}
		if (!isOpen.includes(1)) break;
	}
	return light.map((values) =>
		boxBlur(values, width, height, Math.ceil(nearShare * height)),
	);
}
