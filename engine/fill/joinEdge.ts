import type { Raster } from "./raster.ts";

/** How quickly the edge's say fades, by the depth of what is new. */
const fading = 0.5;
/** Where neighbours differ by more than this from what lies within this reach, it is rough ground. */
const mostDetail = 3;
const calmReach = 12;

/**
 * Lets the first `margin` columns, which are new, begin with the colours of the picture's edge
 * behind them. What differs there spreads ever more evenly the farther it goes.
 */
export function joinEdge(
	{ width, height, data }: Raster,
	margin: number,
): void {
	for (let part = 0; part < 3; part++) {
		const offset = Float32Array.from({ length: height }, (_, y) => {
			const at = (y * width + margin) * 4 + part;
			// Some photos end with a line of another colour.
			const [, middle = 0] = [0, 4, 8]
				.map(
					(step) =>
						(data[at + step] as number) - (data[at - 4 - step] as number),
				)
				.sort((a, b) => a - b);
			return middle;
		});
		let near = calm(offset);
		let far = near;
		let doubled = 1;
		for (let away = 0; away < margin; away++) {
			if (away === doubled) {
				near = far;
				far = blurred(blurred(far, doubled), doubled);
				doubled *= 2;
			}
			const share = Math.exp(-away / (fading * margin));
			const mix = Math.max(0, (2 * away) / doubled - 1);
			for (let y = 0; y < height; y++)
				(data[(y * width + margin - 1 - away) * 4 + part] as number) +=
					share * ((near[y] as number) * (1 - mix) + (far[y] as number) * mix);
		}
	}
}

/** Without the single blades of grass at the edge: each would grow into a stripe. */
function calm(offset: Float32Array<ArrayBuffer>) {
	const ground = blurred(blurred(offset, calmReach), calmReach);
	const detail = offset.map((value, y) => value - (ground[y] as number));
	const rough = blurred(detail.map(Math.abs), calmReach);
	return ground.map(
		(value, y) =>
			value +
			(detail[y] as number) / (1 + ((rough[y] as number) / mostDetail) ** 2),
	);
}

function blurred(values: Float32Array<ArrayBuffer>, reach: number) {
	const last = values.length - 1;
	let sum = 0;
	const at = (index: number) =>
		values[Math.min(Math.max(index, 0), last)] as number;
	for (let index = -reach; index <= reach; index++) sum += at(index);
	return Float32Array.from(values, (_, index) => {
		const mean = sum / (2 * reach + 1);
		sum += at(index + reach + 1) - at(index - reach);
		return mean;
	});
}
