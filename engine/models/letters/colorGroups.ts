import type { Raster } from "../../fill/raster.ts";

/** Groups stand still after so many rounds. */
const rounds = 8;

/** How much two pixels differ in the colour in which they differ most. */
export function differenceAt(
	{ data }: Raster,
	one: number,
	other: number,
): number {
	let most = 0;
	for (let color = 0; color < 3; color++) {
		const [here, there] = [data[one * 4 + color], data[other * 4 + color]];
		// Beyond the picture nothing differs.
		if (here === undefined || there === undefined) return 0;
		most = Math.max(most, Math.abs(here - there));
	}
	return most;
}

/**
 * Puts each pixel into one of so many groups of like colours. They are those of the picture's
 * middle, without so many pixels on all sides.
 */
export function colorGroups(
	{ width, height, data }: Raster,
	around: number,
	count: number,
): Uint8Array<ArrayBuffer> {
	const middle: number[] = [];
	for (let y = around; y < height - around; y += 2)
		for (let x = around; x < width - around; x += 2) middle.push(y * width + x);
	const colorAt = (at: number) =>
		[data[at * 4], data[at * 4 + 1], data[at * 4 + 2]] as Color;
	const means: Color[] = [colorAt(middle[0] ?? 0)];
	// Each begins with what is least like all before.
	while (means.length < count) {
		let [farthest, most] = [0, -1];
		for (const at of middle) {
			const away = distance(colorAt(at), nearest(colorAt(at), means).mean);
			if (away > most) [farthest, most] = [at, away];
		}
		means.push(colorAt(farthest));
	}
	for (let round = 0; round < rounds; round++) {
		const sums = means.map(() => [0, 0, 0, 0]);
		for (const at of middle) {
			const color = colorAt(at);
			const sum = sums[nearest(color, means).group] as number[];
			for (const [channel, value] of [...color, 1].entries())
				(sum[channel] as number) += value;
		}
		for (const [
			group,
			[red = 0, green = 0, blue = 0, size = 0],
		] of sums.entries())
			if (size) means[group] = [red / size, green / size, blue / size];
	}
	return Uint8Array.from(
		{ length: width * height },
		(_, at) => nearest(colorAt(at), means).group,
	);
}

type Color = [red: number, green: number, blue: number];

const distance = (one: Color, other: Color) =>
	(one[0] - other[0]) ** 2 +
	(one[1] - other[1]) ** 2 +
	(one[2] - other[2]) ** 2;

function nearest(color: Color, means: readonly Color[]) {
	let [group, least] = [0, Number.POSITIVE_INFINITY];
	for (const [at, mean] of means.entries()) {
		const away = distance(color, mean);
		if (away < least) [group, least] = [at, away];
	}
	return { group, mean: means[group] as Color };
}
