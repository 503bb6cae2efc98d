import { boxBlur } from "../boxBlur.ts";
import type { Colors } from "../colors.ts";
import type { LinearModel } from "./guidedFilter.ts";

/** So far around each place, a mask shows whether it has an edge there: hair is soft for less. */
const edgeReachPixels = 10;
/** Thin things cover so little that they must not be taken for haze. */
const thinShare = 0.02;
/** A mask is made steeper by no more than this: bare twigs are half sky as well. */
const mostSteepness = 3;

/**
 * Hair, leaves and the edges of things come and go within a few pixels. What a mask half covers
 * over a stretch is doubt, as where clouds have the colours of rocks: it goes to the likelier side.
 */
export function decideHaze(model: LinearModel, colors: Colors): LinearModel {
	const { width, height, red, green, blue } = colors;
	const [forRed, forGreen, forBlue, rest] = model;
	const shares = rest.map((share, at) => {
		const sum =
			share +
			(forRed[at] as number) * (red[at] as number) +
			(forGreen[at] as number) * (green[at] as number) +
			(forBlue[at] as number) * (blue[at] as number);
		return Math.min(1, Math.max(0, sum));
	});
	const mean = boxBlur(shares, width, height, edgeReachPixels);
	const squares = shares.map((share) => share * share);
	const square = boxBlur(squares, width, height, edgeReachPixels);
	const steepness = mean.map((share, at) => {
		const most = share * (1 - share) + thinShare;
		const varies = (square[at] as number) - share * share + thinShare;
		return Math.min(mostSteepness, most / varies);
	});
	const steeper = (part: Float32Array) =>
		part.map((value, at) => value * (steepness[at] as number));
	return [
		steeper(forRed),
		steeper(forGreen),
		steeper(forBlue),
		steeper(rest).map(
			(value, at) => value + (1 - (steepness[at] as number)) / 2,
		),
	];
}
