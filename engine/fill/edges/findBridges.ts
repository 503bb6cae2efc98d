import type { Level } from "../raster.ts";
import { type Bridge, build, turns } from "./bridge.ts";
import { turned, unlikeness } from "./edgeColors.ts";
import { type Edge, edgesInto } from "./edges.ts";

/** Edges that are less alike, or lie less well to each other, are two. */
const mostDoubt = 1;
/** So much may the direction of an edge, and its bend on the way, be wrong (in radians). */
const directionError = 0.14;
const bendError = 0.4;
/** Edges that have to meet in a corner must be straight, and all but the same. */
const cornerDoubt = 0.4;
/** An edge turns no further than this towards the way to the other, and on the whole. */
const mostTurned = 1.4;
const mostTurnedInAll = 1.9;

/** Finds the edges that belong together on both sides of the hole. */
export function findBridges(level: Level): Bridge[] {
	const edges = edgesInto(level);
	const pairs: { one: Edge; other: Edge; doubt: number }[] = [];
	for (const [at, one] of edges.entries())
		for (const other of edges.slice(at + 1)) {
			const doubt = doubtOf(one, other);
			if (doubt < mostDoubt) pairs.push({ one, other, doubt });
		}
	pairs.sort((a, b) => a.doubt - b.doubt);
	const used = new Set<Edge>();
	const bridges: Bridge[] = [];
	for (const { one, other } of pairs) {
		if (used.has(one) || used.has(other)) continue;
		const bridge = build(level, one, other);
		if (!bridge || bridges.some((another) => cross(bridge, another))) continue;
		used.add(one).add(other);
		bridges.push(bridge);
	}
	return bridges;
}

/** How unlikely it is that two edges are one: what fits perfectly has 0. */
function doubtOf(one: Edge, other: Edge): number {
	const { way, start, end } = turns(one, other);
	if (
		Math.max(Math.abs(start), Math.abs(end)) > mostTurned ||
		Math.abs(start + end) > mostTurnedInAll
	)
		return Number.POSITIVE_INFINITY;
	// An edge that has to turn one way and then the other is hardly one.
	const swerve = start * end < 0 ? Math.min(Math.abs(start), Math.abs(end)) : 0;
	const all = start + end;
	const [bend, otherBend] = [one.bend * way, -other.bend * way];
	const curve = ((all - bend) ** 2 + (all - otherBend) ** 2) / bendError ** 2;
	const straight = (bend ** 2 + otherBend ** 2) / bendError ** 2;
	const unlike = unlikeness(one.colors, turned(other.colors));
	const short = way / (one.xs.length + other.xs.length);
	return (
		unlike +
		(swerve / directionError) ** 2 / 2 +
		Math.min(curve / 16, cornerDoubt + straight / 4 + 3 * unlike) +
		short / 8
	);
}

/** Whether two ways through the hole meet. */
function cross(one: Bridge, other: Bridge): boolean {
	const side = (bridge: Bridge, x: number, y: number) => {
		let nearest = bridge.from;
		let least = Number.POSITIVE_INFINITY;
		for (let at = bridge.from; at <= bridge.to; at++) {
			const away = Math.hypot(
				(bridge.xs[at] as number) - x,
				(bridge.ys[at] as number) - y,
			);
			if (away >= least) continue;
			least = away;
			nearest = at;
		}
		const alongX =
			(bridge.xs[nearest + 1] as number) - (bridge.xs[nearest - 1] as number);
		const alongY =
			(bridge.ys[nearest + 1] as number) - (bridge.ys[nearest - 1] as number);
		return Math.sign(
			(y - (bridge.ys[nearest] as number)) * alongX -
				(x - (bridge.xs[nearest] as number)) * alongY,
		);
	};
	const first = side(
		other,
		one.xs[one.from] as number,
		one.ys[one.from] as number,
	);
	const last = side(other, one.xs[one.to] as number, one.ys[one.to] as number);
	return first !== last;
}
