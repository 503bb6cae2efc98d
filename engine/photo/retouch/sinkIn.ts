import { boxBlur } from "../../mask/boxBlur.ts";
import { readableCanvas } from "../../media/readableCanvas.ts";

/** Feet, wheels and legs are in this lowest share of a thing. */
const lowestShare = 0.28;
/** Grass and leaves come so far before them, by the thing's height. */
const deepestShare = 0.045;
/** Where half of the ground differs from its surroundings by less, of 255, it is a floor … */
const floorLevels = 5;
/** … and from here on something grows or lies on it everywhere. */
const overgrownLevels = 10;
/** Single blades and leaves come higher than others. */
const unevenness = 0.2;
const softness = 0.5;

/**
 * Lets blades and leaves of the ground come before the lower edge of what was put on it: a clean
 * cut would be seen. `left` and `top` tell where the thing's picture lies over the ground.
 */
export function sinkIn(
	thing: OffscreenCanvas,
	ground: ImageBitmap,
	left: number,
	top: number,
): void {
	const context = thing.getContext("2d") as OffscreenCanvasRenderingContext2D;
	const { width } = thing;
	const from = Math.floor(thing.height * (1 - lowestShare));
	const height = thing.height - from;
	const depth = Math.round(thing.height * deepestShare);
	if (depth < 4) return;
	const below = readableCanvas({ width, height }).context;
	below.drawImage(ground, -left, -top - from);
	const { data } = below.getImageData(0, 0, width, height);
	const light = new Float32Array(width * height).map(
		(_, at) =>
			((data[at * 4] as number) +
				2 * (data[at * 4 + 1] as number) +
				(data[at * 4 + 2] as number)) /
			4,
	);
	const around = boxBlur(light, width, height, Math.ceil(depth / 3));
	const relief = light.map((value, at) => value - (around[at] as number));
	const usual = relief.map(Math.abs).sort()[relief.length >> 1] as number;
	const growth = Math.min(
		1,
		(usual - floorLevels) / (overgrownLevels - floorLevels),
	);
	if (growth <= 0) return;

	const smooth = boxBlur(relief, width, height, Math.ceil(depth / 16));
	const image = context.getImageData(0, from, width, height);
	const { data: own } = image;
	const feet = new Int32Array(width).map((_, x) => {
		let foot = height - 1;
		while (foot >= 0 && (own[(foot * width + x) * 4 + 3] as number) < 128)
			foot--;
		return foot;
	});
	const near = Math.ceil(depth / 4);
	for (let x = near; x < width - near; x++) {
		const foot = feet[x] as number;
		// It goes on beyond the photo's edge.
		if (foot < 0 || foot === height - 1) continue;
		const rise = Math.min(
			Math.abs((feet[x + near] as number) - foot),
			Math.abs((feet[x - near] as number) - foot),
		);
		// The sides of a leg are no feet.
		const isFoot = Math.min(1, Math.max(0, 2 - rise / near));
		for (let y = height - 1; y > Math.max(0, foot - depth); y--) {
			const at = y * width + x;
			const blade = Math.min(
				1,
				Math.max(-1, (smooth[at] as number) / usual / 1.5),
			);
			const edge = growth * (0.2 + unevenness * blade);
			const up = (foot - y) / depth;
			const seen = Math.min(1, Math.max(0, (up - edge) / softness + 0.5));
			(own[at * 4 + 3] as number) *= 1 - isFoot * (1 - seen) * growth;
		}
	}
	context.putImageData(image, 0, from);
}
