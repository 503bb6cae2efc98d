import type { Level } from "../raster.ts";
import type { Bridge } from "./bridge.ts";
import { type Bank, EdgeWay } from "./edgeWay.ts";

/** So much on both sides of an edge goes through the hole with it, in pixels of its size. */
const halfWidth = 3;
/** As much must be known of an edge on both sides of the hole. */
const shortestBankPixels = 4;
/** So many of its points next to the hole tell its usual colours. */
const tellingBankPixels = 12;
/** In this share of the way one side takes over from the other. */
const mixedWayShare = 0.2;

/**
 * Paints edges through the hole, with what lies beside them. `scale` says how many pixels lie
 * between two points of a bridge. What was painted isn't missing anymore.
 */
export function layBridges(
	level: Level,
	bridges: readonly Bridge[],
	scale: number,
): Level {
	if (!bridges.length) return level;
	const hole = Uint8Array.from(level.hole);
	for (const bridge of bridges) lay(level, hole, bridge, scale);
	return { ...level, hole, missing: level.missing.filter((at) => hole[at]) };
}

/**
 * Each half of the way shows what lies before the hole on its side, as in a mirror, so that
 * nothing breaks off at the hole's edge. Where both sides differ, one slowly becomes the other.
 */
function lay(level: Level, hole: Uint8Array, bridge: Bridge, scale: number) {
	// A pixel more where that is split into several, so that none is left out between.
	const reach = Math.ceil(scale > 1 ? (halfWidth + 1) * scale : halfWidth);
	const way = new EdgeWay(level, bridge, scale, reach);
	const before = way.bank(bridge.from, -1);
	const after = way.bank(bridge.to, 1);
	if (before.length < shortestBankPixels || after.length < shortestBankPixels)
		return;
	const first = colorsAcross(way, before, reach);
	const last = colorsAcross(way, after, reach);
	const shift = shiftBetween(first, last, Math.round(reach / 3));
	const change = (from: number, to: number, part: number) => {
		const row = (aside: number) =>
			Math.min(Math.max(Math.round(aside) + reach, 0), 2 * reach) * 4;
		return (
			(last[row(to) + part] as number) - (first[row(from) + part] as number)
		);
	};
	const middle = before.length / (before.length + after.length);
	const one = new Float64Array(4);
	const other = new Float64Array(4);
	way.around(before.near, after.near, (pixel, { along, aside }) => {
		if (hole[pixel] !== 1) return;
		const done = (along - before.near) / (after.near - before.near);
		const share = Math.min(
			Math.max((done - middle) / mixedWayShare + 0.5, 0),
			1,
		);
		// Where the edge lies a little aside on the other bank, it moves there on the way.
		const onFirst = aside - done * shift;
		const onLast = aside + (1 - done) * shift;
		if (share < 1)
			way.read({ along: mirrored(along, before), aside: onFirst }, one);
		if (share > 0)
			way.read({ along: mirrored(along, after), aside: onLast }, other);
		for (let part = 0; part < 4; part++) {
			const more = change(onFirst, onLast, part);
			level.data[pixel * 4 + part] =
				(1 - share) * ((one[part] as number) + done * more) +
				share * ((other[part] as number) - (1 - done) * more);
		}
		hole[pixel] = 0;
	});
}

/** The point on a bank that is as far from the hole's edge as one in the hole is. */
function mirrored(along: number, { near, length, step }: Bank): number {
	const away = Math.abs(along - near) % (2 * length);
	return near + step * Math.min(away, 2 * length - away);
}

/** The usual colours on a bank, from the left of the edge to its right. */
function colorsAcross(
	way: EdgeWay,
	{ near, length, step }: Bank,
	reach: number,
) {
	const colors = new Float64Array((2 * reach + 1) * 4);
	const color = new Float64Array(4);
	const count = Math.min(length, tellingBankPixels);
	for (let aside = -reach; aside <= reach; aside++)
		for (let at = 0; at < count; at++) {
			way.read({ along: near + at * step, aside }, color);
			for (let part = 0; part < 4; part++)
				(colors[(aside + reach) * 4 + part] as number) +=
					(color[part] as number) / count;
		}
	return colors;
}

/** By how many pixels the colours of one bank have to move to lie as on the other. */
function shiftBetween(first: Float64Array, last: Float64Array, most: number) {
	let best = 0;
	let least = Number.POSITIVE_INFINITY;
	for (let shift = -most; shift <= most; shift++) {
		let sum = 0;
		for (let at = most * 4; at < first.length - most * 4; at++)
			sum += ((first[at] as number) - (last[at + shift * 4] as number)) ** 2;
		if (sum >= least) continue;
		least = sum;
		best = shift;
	}
	return best;
}
