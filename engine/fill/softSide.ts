import { boxBlur } from "../mask/boxBlur.ts";
import { solve } from "./equations.ts";
import type { Raster } from "./raster.ts";

/** So deep a side is looked at, by its length, and in so many cells. */
const depthSeen = 0.15;
const cellsDeep = 16;
/** Soft is what changes by less than this from one cell to the one after the next … */
const mostSloping = 12;
/** … but for so much of the side, such as the ends of a cloud; and has no more grain than this. */
const mostUneven = 0.1;
const mostGrain = 4;
/** Where more of it stands before the light, it is a sky full of clouds. */
const mostThings = 0.15;
/** A subject may stand before no more of it. */
const leastSeen = 0.6;

/** Light is told by the cells within this reach, by the side's length. */
const reach = 0.12;
/** Far from the edge it is told by more of them: one streak for each cloud would be seen. */
const wideReach = 0.3;
const nearEdge = 0.25;
/** What differs more from most of the light around is a thing before it. */
const apart = 8;
/** The light's slope goes on for so long, by the side's length, but changes no more than this. */
const lasting = 0.5;
const mostChange = 20;
const grainReach = 3;
/** Where there is so many times as much as elsewhere, it is the edge of a thing. */
const mostRough = 1.8;

/** The means of a side's cells: those behind each other, and then those beside them. */
interface Cells {
	side: number;
	deep: number;
	long: number;
	/** Three colours each. */
	colors: Float32Array;
	/** How much of each is seen. */
	seen: Float32Array;
	/** How much the pixels differ within them. */
	grain: number;
}

/**
 * Lets a sky or a blurred background go on into the first `margin` columns: its light with the
 * slope that it has, what stands in it as in a mirror, ever fainter, and its grain. Does nothing
 * and says so where a side isn't soft.
 */
export function growSoftly(
	picture: Raster,
	hole: Uint8Array,
	margin: number,
): boolean {
	const cells = cellsOf(picture, hole, margin);
	if (!cells || !isSoft(cells)) return false;
	const { width, height, data } = picture;
	const depth = cells.deep * cells.side;
	const light = lightAlong(cells, height, reach);
	if (light.uneven > mostThings) return false;
	const wide = lightAlong(cells, height, wideReach);
	const isHidden = (x: number, y: number) => hole[y * width + margin + x] === 2;
	for (let part = 0; part < 3; part++) {
		const own = light.colors[part] as Light;
		const far = wide.colors[part] as Light;
		const rest = new Float32Array(depth * height);
		for (let y = 0; y < height; y++)
			for (let x = 0; x < depth; x++)
				if (!isHidden(x, y))
					rest[y * depth + x] =
						(data[(y * width + margin + x) * 4 + part] as number) -
						lightBeyond(own, y, -x - 0.5);
		const { things, grain, isGrain } = sift(rest, depth, height);
		for (let away = 0; away < margin; away++) {
			const turn = Math.trunc(away / depth);
			const x = turn % 2 ? depth - 1 - (away % depth) : away % depth;
			const faint = turn ? 0 : 0.5 + 0.5 * Math.cos((Math.PI * away) / depth);
			const share = Math.exp(-((away / (nearEdge * height)) ** 2));
			for (let y = 0; y < height; y++) {
				let from = (y + turn * Math.trunc(height * 0.37)) % height;
				const thing = things[from * depth + x] as number;
				for (let tries = 0; !isGrain[from * depth + x] && tries < 8; tries++)
					from = (from + Math.trunc(height * 0.23)) % height;
				const rounding = ((away * 7 + y * 13) % 16) / 16 - 0.47;
				data[(y * width + margin - 1 - away) * 4 + part] =
					lightBeyond(own, y, away + 0.5) * share +
					lightBeyond(far, y, away + 0.5) * (1 - share) +
					thing * faint +
					(grain[from * depth + x] as number) *
						(isGrain[from * depth + x] as number) +
					rounding;
			}
		}
	}
	for (let y = 0; y < height; y++)
		for (let x = 0; x < margin; x++) data[(y * width + x) * 4 + 3] = 255;
	return true;
}

/** Tells what stands before the light from its grain; `isGrain` is 0 at the edges of things. */
function sift(rest: Float32Array, depth: number, height: number) {
	const things = boxBlur(rest, depth, height, grainReach);
	const grain = rest.map((value, at) => value - (things[at] as number));
	const rough = boxBlur(grain.map(Math.abs), depth, height, grainReach);
	const usual = rough.reduce((sum, value) => sum + value, 0) / rough.length;
	const isGrain = Uint8Array.from(rough, (value, at) =>
		rest[at] && value <= mostRough * usual ? 1 : 0,
	);
	return { things, grain, isGrain };
}

function cellsOf(
	{ width, height, data }: Raster,
	hole: Uint8Array,
	margin: number,
): Cells | undefined {
	const side = Math.ceil((height * depthSeen) / cellsDeep);
	const deep = Math.min(cellsDeep, Math.trunc((width - margin) / side));
	const long = Math.trunc(height / side);
	if (deep < 4 || long < 4) return undefined;
	const colors = new Float32Array(deep * long * 3);
	const seen = new Float32Array(deep * long);
	let [grain, count] = [0, 0];
	for (let y = 0; y < long * side; y++)
		for (let x = 0; x < deep * side; x++) {
			const at = y * width + margin + x;
			if (hole[at]) continue;
			const cell = Math.trunc(y / side) * deep + Math.trunc(x / side);
			(seen[cell] as number)++;
			for (let part = 0; part < 3; part++)
				(colors[cell * 3 + part] as number) += data[at * 4 + part] as number;
			if (!x || hole[at - 1]) continue;
			grain += Math.abs(
				(data[at * 4 + 1] as number) - (data[at * 4 - 3] as number),
			);
			count++;
		}
	for (let at = 0; at < colors.length; at++)
		(colors[at] as number) /= seen[Math.trunc(at / 3)] || 1;
	for (let at = 0; at < seen.length; at++) (seen[at] as number) /= side ** 2;
	return { side, deep, long, colors, seen, grain: grain / Math.max(1, count) };
}

function isSoft({ deep, long, colors, seen, grain }: Cells): boolean {
	let [pairs, uneven, all] = [0, 0, 0];
	const compare = (one: number, other: number) => {
		if (!seen[one] || !seen[other]) return;
		pairs++;
		for (let part = 0; part < 3; part++) {
			const by =
				(colors[one * 3 + part] as number) -
				(colors[other * 3 + part] as number);
			if (Math.abs(by) <= mostSloping) continue;
			uneven++;
			break;
		}
	};
	for (let y = 0, at = 0; y < long; y++)
		for (let x = 0; x < deep; x++, at++) {
			all += seen[at] as number;
			if (x > 1) compare(at, at - 2);
			if (y > 1) compare(at, at - 2 * deep);
		}
	return (
		grain <= mostGrain &&
		all >= leastSeen * seen.length &&
		uneven <= mostUneven * pairs
	);
}

/** One colour of the light, for each row. */
interface Light {
	/** What it is at the picture's edge, and how it changes from there with each column. */
	edge: Float32Array;
	slope: Float32Array;
	/** So many columns its slope goes on. */
	last: Float32Array;
}

/** The light so far away from the edge; less than 0 within the picture. */
function lightBeyond({ edge, slope, last }: Light, y: number, away: number) {
	const long = last[y] as number;
	const by = away < 0 ? -away : long * Math.expm1(-away / long);
	return (edge[y] as number) + (slope[y] as number) * by;
}

function lightAlong(cells: Cells, height: number, reach: number) {
	const { side, long } = cells;
	const places = Array.from({ length: long }, (_, row) =>
		lightAt(cells, row, Math.max(2, long * reach)),
	);
	const smooth = (tell: (place: number[]) => number) =>
		Float32Array.from({ length: height }, (_, y) => {
			const at = Math.min(Math.max(y / side - 0.5, 0), long - 1);
			const [row, share] = [Math.trunc(at), at % 1];
			const value = (row: number) =>
				tell(places[Math.min(row, long - 1)] as number[]);
			return value(row) * (1 - share) + value(row + 1) * share;
		});
	const slopes = [0, 1, 2].map((part) =>
		smooth((place) => (place[part * 2 + 1] as number) / side),
	);
	const last = Float32Array.from({ length: height }, (_, y) => {
		const steepest = Math.max(
			...slopes.map((slope) => Math.abs(slope[y] as number)),
		);
		return Math.min(lasting * height, mostChange / (steepest + 1e-6));
	});
	const colors = slopes.map(
		(slope, part): Light => ({
			edge: smooth((place) => place[part * 2] as number),
			slope,
			last,
		}),
	);
	const uneven =
		places.reduce((sum, place) => sum + (place[6] as number), 0) / long;
	return { colors, uneven };
}

/** For each colour what most of the light around a row is at the edge, and its slope. */
function lightAt(
	{ deep, long, colors, seen }: Cells,
	row: number,
	far: number,
): number[] {
	let uneven = 0;
	const near: { at: number; shape: number[]; weight: number }[] = [];
	for (let y = 0, at = 0; y < long; y++)
		for (let x = 0; x < deep; x++, at++) {
			const weight =
				(seen[at] as number) *
				Math.exp(-(((y - row) / far) ** 2) - (2 * x) / deep);
			if (weight > 0.001)
				near.push({ at, weight, shape: [1, x + 0.5, y - row] });
		}
	const light = [0, 1, 2].flatMap((part) => {
		let found = new Float64Array(3);
		let trust = near.map(() => 1);
		for (const terms of [1, 3, 3, 3, 3]) {
			const equations = Array.from(
				{ length: terms },
				() => new Float64Array(terms + 1),
			);
			for (const [index, { at, weight, shape }] of near.entries())
				for (const [term, sums] of equations.entries()) {
					const share =
						weight * (trust[index] as number) * (shape[term] as number);
					for (let other = 0; other < terms; other++)
						(sums[other] as number) += share * (shape[other] as number);
					(sums[terms] as number) += share * (colors[at * 3 + part] as number);
				}
			for (const [term, sums] of equations.entries())
				(sums[term] as number) += 1e-6;
			found = new Float64Array(3);
			found.set(solve(equations));
			trust = near.map(({ at, shape }) => {
				const [a = 0, b = 0, c = 0] = found;
				const [, x = 0, y = 0] = shape;
				const by = (colors[at * 3 + part] as number) - a - b * x - c * y;
				return (1 + (by / apart) ** 2) ** -2;
			});
		}
		for (const [index, { weight }] of near.entries())
			uneven += ((1 - (trust[index] as number)) * weight) / 3;
		return [found[0] as number, found[1] as number];
	});
	return [
		...light,
		uneven / near.reduce((sum, { weight }) => sum + weight, 1e-6),
	];
}
