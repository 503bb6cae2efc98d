import type { Level } from "../raster.ts";
import type { Edge } from "./edges.ts";

/** An edge that ends on one side of the hole and goes on at another, with the way between. */
export interface Bridge {
	/** A line of points, one pixel apart, along the edge and through the hole. */
	xs: Float32Array;
	ys: Float32Array;
	/** The first and the last point on the way through the hole. */
	from: number;
	to: number;
}

/** Ways that turn less than this are as good as straight. */
const straightTurn = 0.2;

const angle = (x: number, y: number, toX: number, toY: number) =>
	Math.atan2(x * toY - y * toX, x * toX + y * toY);

/** How the way from one edge to the other lies to them: by how much they turn towards it. */
export function turns(one: Edge, other: Edge) {
	const x = (other.xs[0] as number) - (one.xs[0] as number);
	const y = (other.ys[0] as number) - (one.ys[0] as number);
	return {
		way: Math.hypot(x, y),
		start: angle(one.toX, one.toY, x, y),
		end: angle(x, y, -other.toX, -other.toY),
	};
}

/** Draws the way between two edges, as a curve that leaves both in their own direction. */
export function build(
	level: Level,
	one: Edge,
	other: Edge,
): Bridge | undefined {
	const between = wayBetween(one, other);
	const before = one.xs.length;
	const after = before + between.length;
	const xs = Float32Array.from([
		...one.xs.toReversed(),
		...between.map(([x]) => x),
		...other.xs,
	]);
	const ys = Float32Array.from([
		...one.ys.toReversed(),
		...between.map(([, y]) => y),
		...other.ys,
	]);
	const isMissing = (at: number) =>
		level.hole[
			Math.round(ys[at] as number) * level.width + Math.round(xs[at] as number)
		] === 1;
	let from = before - 1;
	while (from < after && !isMissing(from)) from++;
	let to = after;
	while (to > from && !isMissing(to)) to--;
	// What lies between belongs to the hole, or else the edge would be seen there.
	for (let at = from; at <= to; at++) if (!isMissing(at)) return undefined;
	if (to <= from) return undefined;
	return { xs: smooth(xs), ys: smooth(ys), from, to };
}

/** Points one pixel apart on a curve from one edge to the other. */
function wayBetween(one: Edge, other: Edge): [number, number][] {
	const { way, start, end } = turns(one, other);
	const all = start + end;
	let [first, last] = [way / 3, way / 3];
	if (start * end > 0 && Math.abs(all) > straightTurn) {
		// It stays within the corner in which both would meet: near it when both are straight,
		// and like a part of a circle when they bend towards each other.
		const round = ((4 / 3) * Math.tan(all / 4)) / Math.tan(all / 2);
		const bend = ((one.bend - other.bend) / 2) * way;
		// Half of the bend is enough to tell: next to the hole it is hard to measure.
		const isRound = Math.min(Math.max((2 * bend) / all, 0), 1);
		const share = isRound * round + (1 - isRound) * 1.25;
		first = (share * way * Math.sin(end)) / Math.sin(all);
		last = (share * way * Math.sin(start)) / Math.sin(all);
	}
	const curve = (axis: "x" | "y", t: number) => {
		const [from, to] =
			axis === "x" ? [one.xs[0], other.xs[0]] : [one.ys[0], other.ys[0]];
		const [leave, arrive] =
			axis === "x" ? [one.toX, other.toX] : [one.toY, other.toY];
		return (
			(1 - t) ** 2 * (1 + 2 * t) * (from as number) +
			3 * (1 - t) ** 2 * t * first * leave +
			t ** 2 * (3 - 2 * t) * (to as number) +
			3 * (1 - t) * t ** 2 * last * arrive
		);
	};
	const points: [number, number][] = [];
	let [x, y] = [one.xs[0] as number, one.ys[0] as number];
	let left = 1;
	const parts = Math.ceil(way * 8);
	for (let part = 1; part < parts; part++) {
		const [nextX, nextY] = [curve("x", part / parts), curve("y", part / parts)];
		left -= Math.hypot(nextX - x, nextY - y);
		[x, y] = [nextX, nextY];
		if (left > 0) continue;
		points.push([x, y]);
		left += 1;
	}
	return points;
}

/** Without the small steps from pixel to pixel. */
function smooth(values: Float32Array): Float32Array {
	let from = values;
	for (let round = 0; round < 4; round++) {
		const to = Float32Array.from(from);
		for (let at = 1; at < to.length - 1; at++)
			to[at] =
				((from[at - 1] as number) +
					2 * (from[at] as number) +
					(from[at + 1] as number)) /
				4;
		from = to;
	}
	return from;
}
