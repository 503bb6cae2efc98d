import type { Raster } from "../raster.ts";

/** What differs by less, from 0 to 255, is still the ground. */
export const stillGround = 30;
const rounds = 3;

type Color = readonly [red: number, green: number, blue: number];
type Slope = readonly [value: number, across: number, down: number];

/** A ground of one colour, which light may change evenly from one side to the other. */
export interface EvenGround {
	colorAt(at: number): Color;
	/** How much a pixel differs from it in the colour in which it differs most. */
	differenceAt(at: number): number;
}

/** The ground that is seen most at some places, and goes on at others. */
export function evenGround(
	{ width, data }: Raster,
	seen: readonly number[],
	goesOn = seen,
): EvenGround {
	const middle = seen[seen.length >> 1] ?? 0;
	const from = { x: middle % width, y: Math.floor(middle / width) };
	let slopes = mostFrequent(data, seen).map((value): Slope => [value, 0, 0]);
	const valueAt = (channel: number, at: number) => {
		const slope = slopes[channel] as Slope;
		const x = (at % width) - from.x;
		const y = Math.floor(at / width) - from.y;
		return slope[0] + slope[1] * x + slope[2] * y;
	};
	const colorAt = (at: number): Color => [
		valueAt(0, at),
		valueAt(1, at),
		valueAt(2, at),
	];
	const differenceAt = (at: number) => {
		let most = 0;
		for (let channel = 0; channel < 3; channel++) {
			const is = data[at * 4 + channel] as number;
			most = Math.max(most, Math.abs(is - valueAt(channel, at)));
		}
		return most;
	};
	for (let round = 0; round < rounds; round++) {
		const alike = goesOn.filter((at) => differenceAt(at) < stillGround);
		slopes = [0, 1, 2].map((channel) =>
			slopeOf(alike, data, channel, width, from),
		);
	}
	return { colorAt, differenceAt };
}

/** How a colour changes over the picture; the two ways are taken apart. */
function slopeOf(
	places: readonly number[],
	data: Raster["data"],
	channel: number,
	width: number,
	from: { x: number; y: number },
): Slope {
	const count = places.length || 1;
	let [sum, sumX, sumY] = [0, 0, 0];
	for (const at of places) {
		sum += data[at * 4 + channel] as number;
		sumX += (at % width) - from.x;
		sumY += Math.floor(at / width) - from.y;
	}
	const [mean, meanX, meanY] = [sum / count, sumX / count, sumY / count];
	let [xx, yy, xv, yv] = [1, 1, 0, 0];
	for (const at of places) {
		const x = (at % width) - from.x - meanX;
		const y = Math.floor(at / width) - from.y - meanY;
		const value = (data[at * 4 + channel] as number) - mean;
		xx += x * x;
		yy += y * y;
		xv += x * value;
		yv += y * value;
	}
	const [across, down] = [xv / xx, yv / yy];
	return [mean - across * meanX - down * meanY, across, down];
}

/** The mean of the colours that are found most often. */
function mostFrequent(data: Raster["data"], places: readonly number[]): Color {
	const found = new Map<number, [number, number, number, number]>();
	let most: [number, number, number, number] = [0, 0, 0, 1];
	for (const at of places) {
		const color = [0, 1, 2].map((channel) => data[at * 4 + channel] as number);
		const key = color.reduce((key, value) => (key << 3) | (value >> 5), 0);
		const sum = found.get(key) ?? [0, 0, 0, 0];
		found.set(key, sum);
		for (const [channel, value] of [...color, 1].entries())
			(sum[channel] as number) += value;
		if (sum[3] > most[3]) most = sum;
	}
	const [red, green, blue, count] = most;
	return [red / count, green / count, blue / count];
}
