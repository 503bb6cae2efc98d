import type { Raster } from "../raster.ts";

/** So wide is what lies around a hole, by the root of its size. */
const aroundShare = 0.12;
/** A plain ground is so even, from 0 to 255, but for a few places that are still near to it. */
const evenLevels = 4;
const nearLevels = 12;
const leastEvenShare = 0.7;
/** It is seen on all sides of the hole, and makes up so much of what lies there. */
const sides = 6;
const leastShareOnSide = 0.005;
const leastPlainShare = 0.08;

type Color = [red: number, green: number, blue: number];

/**
 * The colour of a plain ground that is seen all around a hole, between whatever else lies there.
 * Nothing else was behind the thing, and copies of its neighbours would look like its scraps.
 * `hole` is 1 where pixels are missing.
 */
export function plainGround(
	{ width, height, data }: Raster,
	hole: Uint8Array,
): Color | undefined {
	const { around, sideOf } = placesAround(hole, width, height);
	const color = mostFrequent(data, around);
	const isWithin = (at: number, most: number) =>
		color.every(
			(value, part) =>
				Math.abs((data[at * 4 + part] as number) - value) <= most,
		);
	const all = new Float32Array(sides);
	const plain = new Float32Array(sides);
	let [inAll, exact] = [0, 0];
	for (const at of around) {
		const side = sideOf(at);
		(all[side] as number)++;
		if (!isWithin(at, nearLevels)) continue;
		(plain[side] as number)++;
		inAll++;
		if (isWithin(at, evenLevels)) exact++;
	}
	// Beyond the picture's edge nothing is seen.
	const isAllAround = all.every(
		(count, side) => (plain[side] as number) > leastShareOnSide * count,
	);
	return isAllAround &&
		inAll > leastPlainShare * around.length &&
		exact > leastEvenShare * inAll
		? color
		: undefined;
}

/** The mean of the colours that are found most often, in steps of 16. */
function mostFrequent(
	data: Uint8ClampedArray,
	places: readonly number[],
): Color {
	const found = new Map<number, { count: number; sum: Color }>();
	let most = { count: 1, sum: [0, 0, 0] as Color };
	for (const at of places) {
		const [red, green, blue] = data.subarray(
			at * 4,
			at * 4 + 3,
		) as unknown as Color;
		const step = ((red >> 4) << 8) | ((green >> 4) << 4) | (blue >> 4);
		const color = found.get(step) ?? { count: 0, sum: [0, 0, 0] as Color };
		found.set(step, color);
		color.count++;
		color.sum[0] += red;
		color.sum[1] += green;
		color.sum[2] += blue;
		if (color.count > most.count) most = color;
	}
	return most.sum.map((sum) => sum / most.count) as Color;
}

/** The places near a hole, and on which side of it each lies. */
function placesAround(hole: Uint8Array, width: number, height: number) {
	const seen = Uint8Array.from(hole);
	const around: number[] = [];
	let edge: number[] = [];
	let [middleX, middleY] = [0, 0];
	for (const [at, is] of hole.entries()) {
		if (is !== 1) continue;
		edge.push(at);
		middleX += at % width;
		middleY += Math.floor(at / width);
	}
	middleX /= edge.length;
	middleY /= edge.length;
	const reach = Math.ceil(aroundShare * Math.sqrt(edge.length));
	for (let away = 0; away < reach; away++) {
		const next: number[] = [];
		for (const at of edge) {
			const x = at % width;
			const beside = [at - width, at + width];
			if (x > 0) beside.push(at - 1);
			if (x < width - 1) beside.push(at + 1);
			for (const to of beside) {
				if (to < 0 || to >= width * height || seen[to]) continue;
				seen[to] = 1;
				next.push(to);
			}
		}
		around.push(...next);
		edge = next;
	}
	const sideOf = (at: number) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		const turn = Math.atan2(y - middleY, x - middleX) / (2 * Math.PI) + 1;
		return Math.floor(turn * sides) % sides;
	};
	return { around, sideOf };
}
