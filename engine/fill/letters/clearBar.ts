import type { Raster } from "../raster.ts";

export interface Box {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/** A bar that shows, a little, what is behind it: `seen = share * behind + more`. */
interface Veil {
	share: number;
	more: readonly number[];
}

/** A bar's edge is soft: so far from it, in pixels, there is nothing but bar, or none of it. */
const barEdgePixels = 2;
/** It is so far above and below the letters at most, by their height. */
const farthestBarEdgeShare = 1.3;
/** So many places where the colour changes most are tried for each edge. */
const mostTried = 5;
/** A bar changes colours by so much, from 0 to 255 … */
const leastChangeLevels = 5;
/** … and by nearly nothing else than its own colour, on each side. */
const mostError = 0.4;
/** What is behind it can be told where so much of it is seen. */
const clear = { least: 0.15, most: 0.93 };
/** What hardly changes beside a bar tells nothing of how clear it is: most bars are black or white. */
const usualSpread = 6 ** 2;

/** What lies on both sides of a bar's edge, pixel by pixel. */
export class Pairs {
	/** For each colour: how many, and the sums of both, of their squares and of their product. */
	readonly #sums = new Float64Array(18);

	add(data: Raster["data"], outside: number, inside: number): void {
		for (let color = 0; color < 3; color++) {
			const behind = data[outside * 4 + color] as number;
			const seen = data[inside * 4 + color] as number;
			const values = [1, behind, seen, behind ** 2, seen ** 2, behind * seen];
			for (const [at, value] of values.entries())
				(this.#sums[color * 6 + at] as number) += value;
		}
	}

	get isEmpty(): boolean {
		return !this.#sums[0];
	}

	/** Others count as well, and what was known before by this share of it. */
	learn(others: readonly Pairs[], before = 1): this {
		for (let at = 0; at < this.#sums.length; at++) {
			(this.#sums[at] as number) *= before;
			for (const other of others)
				(this.#sums[at] as number) += other.#sums[at] as number;
		}
		return this;
	}

	/** Ground is as lively behind a bar as beside it. */
	veil(): Veil {
		let [spreadBehind, spreadSeen] = [0, 0];
		const means = this.#colors.map(([count, behind, seen, behind2, seen2]) => {
			spreadBehind += behind2 / count - (behind / count) ** 2;
			spreadSeen += seen2 / count - (seen / count) ** 2;
			return [behind / count, seen / count] as const;
		});
		const behind = means.reduce((sum, [mean]) => sum + mean, 0) / 3;
		const seen = means.reduce((sum, [, mean]) => sum + mean, 0) / 3;
		const likely =
			seen < behind ? seen / behind : (255 - seen) / (255 - behind || 1);
		const share = Math.sqrt(
			(spreadSeen + usualSpread * likely ** 2) / (spreadBehind + usualSpread),
		);
		return { share, more: means.map(([mean, seen]) => seen - share * mean) };
	}

	/** How much is seen that differs from what such a veil would show; without one, it is what is behind. */
	errorOf({ share, more }: Veil = { share: 1, more: [0, 0, 0] }): number {
		let [sum, all] = [0, 0];
		for (const [color, values] of this.#colors.entries()) {
			const [count, behind, seen, behind2, seen2, both] = values;
			const own = more[color] as number;
			sum +=
				seen2 +
				share ** 2 * behind2 +
				count * own ** 2 +
				2 * (share * own * behind - share * both - own * seen);
			all += count;
		}
		return all ? Math.sqrt(Math.max(0, sum) / all) : 0;
	}

	get #colors() {
		type Sums = [number, number, number, number, number, number];
		return [0, 6, 12].map(
			(at) => [...this.#sums.subarray(at, at + 6)] as unknown as Sums,
		);
	}
}

const sides = ["left", "top", "right", "bottom"] as const;
type Side = (typeof sides)[number];

/** What lies on both sides of one edge of a bar, along these letters; not the letters themselves. */
function pairsAt(
	{ width, height, data }: Raster,
	letters: Uint8Array,
	line: Box,
	side: Side,
	edge: number,
	apart = barEdgePixels,
): Pairs {
	const pairs = new Pairs();
	const isUpright = side === "left" || side === "right";
	const inwards = side === "left" || side === "top" ? 1 : -1;
	const outside = edge - (inwards > 0 ? apart : 1 - apart);
	const inside = edge + (inwards > 0 ? apart - 1 : -apart);
	const end = isUpright ? width : height;
	if (Math.min(outside, inside) < 0 || Math.max(outside, inside) >= end)
		return pairs;
	const [from, to] = isUpright
		? [line.top, line.bottom]
		: [line.left, line.right];
	for (let along = from; along < to; along++) {
		const at = (across: number) =>
			isUpright ? along * width + across : across * width + along;
		const [one, other] = [at(outside), at(inside)];
		if (!letters[one] && !letters[other]) pairs.add(data, one, other);
	}
	return pairs;
}

interface Edge {
	at: number;
	pairs?: Pairs;
}

/** Where the bar may end on one side, or nowhere before the picture does. */
function edgesOn(
	side: Side,
	picture: Raster,
	letters: Uint8Array,
	line: Box,
): Edge[] {
	const isFirst = side === "left" || side === "top";
	const isUpright = side === "left" || side === "right";
	const end = isFirst ? 0 : isUpright ? picture.width : picture.height;
	const reach = isUpright
		? picture.width
		: Math.ceil((line.bottom - line.top) * farthestBarEdgeShare);
	const tried: (Edge & { change: number })[] = [];
	for (let away = 0; away <= reach; away++) {
		const at = line[side] + (isFirst ? -away : away);
		if (isFirst ? at < end : at > end) break;
		const pairs = pairsAt(picture, letters, line, side, at);
		const change = pairs.errorOf() - pairs.errorOf(pairs.veil());
		if (change > leastChangeLevels / 2) tried.push({ at, pairs, change });
	}
	const found: Edge[] = tried
		.toSorted((a, b) => b.change - a.change)
		.slice(0, mostTried);
	if (Math.abs(line[side] - end) <= reach) found.push({ at: end });
	return found;
}

/** The half-clear bar on which a line of letters lies, if there is one. `letters` covers them. */
export function clearBarUnder(
	picture: Raster,
	letters: Uint8Array,
	line: Box,
): Box | undefined {
	const [lefts = [], tops = [], rights = [], bottoms = []] = sides.map((side) =>
		edgesOn(side, picture, letters, line),
	);
	const found: { box: Box; change: number }[] = [];
	for (const left of lefts)
		for (const top of tops)
			for (const right of rights)
				for (const bottom of bottoms) {
					// It may be as wide as the picture, or lie at its foot.
					if (!top.pairs && !bottom.pairs) continue;
					const seen = [left, top, right, bottom].flatMap(
						({ pairs }) => pairs ?? [],
					);
					const change = changeBy(seen);
					if (!change) continue;
					const box = {
						left: left.at,
						top: top.at,
						right: right.at,
						bottom: bottom.at,
					};
					found.push({ box, change });
				}
	const bar = found
		.toSorted((a, b) => b.change - a.change)
		.find(({ box }) => changeBy(pairsAround(picture, letters, box)))?.box;
	return bar && sharpest(picture, letters, bar);
}

/** Puts each edge to where the colour changes from one pixel to the next. */
function sharpest(picture: Raster, letters: Uint8Array, bar: Box): Box {
	const box = { ...bar };
	for (const side of sides) {
		const changeAt = (edge: number) =>
			pairsAt(picture, letters, bar, side, edge, 1).errorOf();
		// Beyond the picture there is nothing to compare.
		if (!changeAt(bar[side])) continue;
		const near = [bar[side], bar[side] - 1, bar[side] + 1];
		box[side] = near.reduce((best, edge) =>
			changeAt(edge) > changeAt(best) ? edge : best,
		);
	}
	return box;
}

/** How much a single veil explains of what changes on all these sides; 0 when it doesn't explain each. */
function changeBy(sides: readonly Pairs[]): number {
	const seen = sides.filter(({ isEmpty }) => !isEmpty);
	const veil = new Pairs().learn(seen).veil();
	if (!(veil.share > clear.least && veil.share < clear.most)) return 0;
	let sum = 0;
	for (const side of seen) {
		const change = side.errorOf();
		if (change < leastChangeLevels || side.errorOf(veil) > mostError * change)
			return 0;
		sum += change;
	}
	return sum;
}

/** What now lies beside its edges. */
export const pairsAround = (
	picture: Raster,
	letters: Uint8Array,
	{ left, top, right, bottom }: Box,
): Pairs[] =>
	sides.map((side) => {
		const box = { left, top, right, bottom };
		return pairsAt(picture, letters, box, side, box[side]);
	});

/** Shows what is behind a bar as if there were none. */
export function liftVeil(
	{ width, data }: Raster,
	{ left, top, right, bottom }: Box,
	{ share, more }: Veil,
): void {
	const tables = more.map((own) =>
		Uint8ClampedArray.from({ length: 256 }, (_, seen) => (seen - own) / share),
	);
	for (let y = top; y < bottom; y++)
		for (let at = (y * width + left) * 4; at < (y * width + right) * 4; at += 4)
			for (const [color, table] of tables.entries())
				data[at + color] = table[data[at + color] as number] as number;
}
