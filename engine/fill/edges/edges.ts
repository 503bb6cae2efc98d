import type { Level } from "../raster.ts";
import { colorsAcross, unlikeness } from "./edgeColors.ts";
import { clearancePixels, type Slopes, slopesOf } from "./slopes.ts";

/** Two colours differ at an edge by so much at least, for each pixel of the way across it. */
const leastSlope = 6;
/** Edges that are shorter belong to a texture. */
const shortestEdgePixels = 12;
const longestEdgePixels = 72;
/** An edge ends where so little of what it was is left. */
const faintestEdgeShare = 0.35;
/** So much of an edge next to the hole tells where it leads. */
const tellingEdgePixels = 28;

/** More make no picture better, and take time. */
const mostEdges = 60;
/** An edge goes on as long as the colours beside it differ less from those at its beginning. */
const mostUnlike = 0.6;
/** So many of its pixels are looked at together for that. */
const lookedAt = 6;

/** An edge between two colours that runs into the hole. */
export interface Edge {
	/** Its pixels, one step apart, from the hole outwards. */
	xs: number[];
	ys: number[];
	/** Where it leads, seen from the hole's edge: a direction of length 1, and its bend per pixel. */
	toX: number;
	toY: number;
	bend: number;
	/** The mean colours across it, from its left to its right as one goes into the hole. */
	colors: Float32Array;
}

/** All clear edges that run into the hole, the clearest first. */
export function edgesInto(level: Level): Edge[] {
	const slopes = slopesOf(level);
	const { width, height, rings } = slopes;
	const starts: { at: number; strength: number }[] = [];
	for (let y = clearancePixels; y < height - clearancePixels; y++)
		for (let x = clearancePixels; x < width - clearancePixels; x++) {
			const at = y * width + x;
			if (rings[at] !== clearancePixels) continue;
			const strength = crestAt(slopes, at);
			if (strength >= leastSlope) starts.push({ at, strength });
		}
	starts.sort((one, other) => other.strength - one.strength);
	const edges: Edge[] = [];
	for (const { at } of starts) {
		if (edges.length === mostEdges) break;
		const x = at % width;
		const y = Math.trunc(at / width);
		const isKnown = edges.some(
			({ xs, ys }) =>
				Math.hypot((xs[0] as number) - x, (ys[0] as number) - y) < 2.5,
		);
		if (isKnown) continue;
		const edge = follow(level, slopes, x, y);
		if (edge) edges.push(edge);
	}
	return edges;
}

/** The direction in which the colours of a pixel change most, and how much they do. */
function steepest({ across, down }: Slopes, at: number) {
	let [xx, xy, yy] = [0, 0, 0];
	for (let part = at * 3; part < at * 3 + 3; part++) {
		const x = across[part] as number;
		const y = down[part] as number;
		xx += x * x;
		xy += x * y;
		yy += y * y;
	}
	const spread = Math.hypot((xx - yy) / 2, xy);
	const angle = Math.atan2(2 * xy, xx - yy) / 2;
	return {
		strength: Math.sqrt((xx + yy) / 2 + spread),
		x: Math.cos(angle),
		y: Math.sin(angle),
	};
}

/** How steep an edge is whose middle is at this pixel; 0 beside it. */
function crestAt(slopes: Slopes, at: number): number {
	const { strength, x, y } = steepest(slopes, at);
	if (strength < leastSlope) return 0;
	const step = Math.round(y) * slopes.width + Math.round(x);
	const isCrest =
		steepest(slopes, at + step).strength <= strength &&
		steepest(slopes, at - step).strength <= strength;
	return isCrest ? strength : 0;
}

/** Walks along an edge, away from the hole. */
function follow(
	level: Level,
	slopes: Slopes,
	startX: number,
	startY: number,
): Edge | undefined {
	const { width, height, rings, across, down } = slopes;
	const start = startY * width + startX;
	const steep = steepest(slopes, start);
	// Only the colours that differ at its beginning tell how it goes on.
	const colors = [0, 1, 2].map(
		(part) =>
			((across[start * 3 + part] as number) * steep.x +
				(down[start * 3 + part] as number) * steep.y) /
			steep.strength,
	) as [number, number, number];
	const slopeAt = (x: number, y: number): [number, number] => {
		const left = Math.floor(x);
		const top = Math.floor(y);
		let [sumX, sumY] = [0, 0];
		for (let corner = 0; corner < 4; corner++) {
			const isRight = corner & 1;
			const isBelow = corner >> 1;
			const share =
				(isRight ? x - left : 1 - x + left) * (isBelow ? y - top : 1 - y + top);
			const from = ((top + isBelow) * width + left + isRight) * 3;
			for (let part = 0; part < 3; part++) {
				const weight = share * (colors[part] as number);
				sumX += weight * (across[from + part] as number);
				sumY += weight * (down[from + part] as number);
			}
		}
		return [sumX, sumY];
	};
	// Away from the hole, along the edge.
	const [inX, inY] = inwards(slopes, startX, startY);
	let [dirX, dirY] = [-steep.y, steep.x];
	if (dirX * inX + dirY * inY > 0) [dirX, dirY] = [-dirX, -dirY];
	if (dirX * inX + dirY * inY > -0.3) return undefined;
	// The way across it always points to the same of its sides.
	const isTurned = steep.x * -dirY + steep.y * dirX < 0 ? -1 : 1;
	let [x, y] = [startX, startY];
	const xs: number[] = [];
	const ys: number[] = [];
	let mean = steep.strength;
	while (xs.length < longestEdgePixels) {
		const [sideX, sideY] = [-dirY * isTurned, dirX * isTurned];
		const steepAt = (step: number) => {
			const [right, below] = slopeAt(x + step * sideX, y + step * sideY);
			return right * sideX + below * sideY;
		};
		if (
			x < clearancePixels + 1 ||
			y < clearancePixels + 1 ||
			x > width - clearancePixels - 3 ||
			y > height - clearancePixels - 3
		)
			break;
		const [before, here, after] = [steepAt(-1), steepAt(0), steepAt(1)];
		const curve = before - 2 * here + after;
		const move =
			curve < 0
				? Math.min(Math.max((before - after) / (2 * curve), -1), 1)
				: Math.sign(after - before);
		x += move * sideX;
		y += move * sideY;
		if (
			(rings[Math.round(y) * width + Math.round(x)] as number) < clearancePixels
		)
			break;
		const [right, below] = slopeAt(x, y);
		const strength = Math.hypot(right, below);
		if (strength < Math.max(faintestEdgeShare * mean, leastSlope / 2)) break;
		mean += (strength - mean) / Math.min(xs.length + 2, 12);
		// Where it turns too sharply, something else begins.
		if (right * sideX + below * sideY < 0.8 * strength) break;
		const alongX = (isTurned * below) / strength;
		const alongY = (-isTurned * right) / strength;
		xs.push(x);
		ys.push(y);
		const length = Math.hypot(dirX + alongX, dirY + alongY);
		[dirX, dirY] = [(dirX + alongX) / length, (dirY + alongY) / length];
		x += dirX;
		y += dirY;
	}
	const length = sameLength(level, xs, ys);
	if (length < shortestEdgePixels) return undefined;
	return leading(level, xs.slice(0, length), ys.slice(0, length));
}

/** The direction from a pixel beside the hole into it. */
function inwards({ width, rings }: Slopes, x: number, y: number) {
	let [toX, toY] = [0, 0];
	const far = clearancePixels + 1;
	for (let row = -far; row <= far; row++)
		for (let column = -far; column <= far; column++) {
			if (rings[(y + row) * width + x + column] !== 0) continue;
			toX += column;
			toY += row;
		}
	const length = Math.hypot(toX, toY) || 1;
	return [toX / length, toY / length] as const;
}

/** Finds out where an edge leads: a curve through its pixels next to the hole. */
function leading(level: Level, xs: number[], ys: number[]): Edge | undefined {
	const count = Math.min(xs.length, tellingEdgePixels);
	const [startX, startY] = [xs[0] as number, ys[0] as number];
	let toX = startX - (xs[count - 1] as number);
	let toY = startY - (ys[count - 1] as number);
	const length = Math.hypot(toX, toY);
	[toX, toY] = [toX / length, toY / length];
	// Least squares of: aside = a + b × along + c × along².
	const sums = new Float64Array(8);
	for (let at = 0; at < count; at++) {
		const x = (xs[at] as number) - startX;
		const y = (ys[at] as number) - startY;
		const along = x * toX + y * toY;
		const aside = y * toX - x * toY;
		for (let power = 0, value = 1; power < 5; power++, value *= along) {
			(sums[power] as number) += value;
			if (power < 3) (sums[5 + power] as number) += value * aside;
		}
	}
	const [s0, s1, s2, s3, s4, r0, r1, r2] = sums as unknown as number[] as [
		...[number, number, number, number, number, number, number, number],
	];
	const whole =
		s0 * (s2 * s4 - s3 * s3) -
		s1 * (s1 * s4 - s3 * s2) +
		s2 * (s1 * s3 - s2 * s2);
	if (!whole) return undefined;
	const a =
		(r0 * (s2 * s4 - s3 * s3) -
			s1 * (r1 * s4 - s3 * r2) +
			s2 * (r1 * s3 - s2 * r2)) /
		whole;
	const b =
		(s0 * (r1 * s4 - r2 * s3) -
			r0 * (s1 * s4 - s3 * s2) +
			s2 * (s1 * r2 - r1 * s2)) /
		whole;
	const c =
		(s0 * (s2 * r2 - r1 * s3) -
			s1 * (s1 * r2 - r1 * s2) +
			r0 * (s1 * s3 - s2 * s2)) /
		whole;
	let apart = 0;
	for (let at = 0; at < count; at++) {
		const x = (xs[at] as number) - startX;
		const y = (ys[at] as number) - startY;
		const along = x * toX + y * toY;
		apart += (y * toX - x * toY - a - b * along - c * along * along) ** 2;
	}
	if (apart > count * farthestOffCurvePixels * farthestOffCurvePixels)
		return undefined;
	const turned = Math.hypot(1, b);
	return {
		xs,
		ys,
		toX: (toX - b * toY) / turned,
		toY: (toY + b * toX) / turned,
		bend: (2 * c) / turned ** 3,
		colors: colorsAcross(level, xs, ys, 0, tellingEdgePixels),
	};
}

/** Pixels of an edge lie so far from its curve at most. */
const farthestOffCurvePixels = 1.2;

/** How far an edge goes before it becomes that of something else. */
function sameLength(level: Level, xs: number[], ys: number[]): number {
	const first = colorsAcross(level, xs, ys, 0, shortestEdgePixels);
	let length = Math.min(xs.length, shortestEdgePixels);
	while (length < xs.length) {
		const end = length + lookedAt;
		const next = colorsAcross(level, xs, ys, length, end);
		if (unlikeness(first, next) > mostUnlike) return length;
		length = Math.min(end, xs.length);
	}
	return length;
}
