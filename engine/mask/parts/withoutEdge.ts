import type { RoughMask } from "../roughMask.ts";

/** At a picture's very edge models see badly: what is true near it is true at it. */
export function withoutEdge(
	{ width, height, shares }: RoughMask,
	edge: number,
): RoughMask {
	const inside = (at: number, length: number) =>
		Math.min(Math.max(at, Math.min(edge, length >> 1)), length - 1 - edge);
	return {
		width,
		height,
		shares: shares.map((_, at) => {
			const x = inside(at % width, width);
			const y = inside(Math.floor(at / width), height);
			return shares[y * width + x] as number;
		}),
	};
}
