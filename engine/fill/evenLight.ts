import type { Raster } from "./raster.ts";

/** Light changes slowly: it is told by so many parts of what lies near. */
const parts = 4;

/**
 * Gives all that may be copied the light of the column `from`: copied again and again, a sky that
 * grows darker would become a row of stripes.
 */
export function evenLight(
	{ width, height, data }: Raster,
	hole: Uint8Array,
	from: number,
): void {
	const count = width - from;
	const sums = new Float64Array(count * 3);
	const counts = new Float64Array(count);
	for (let y = 0; y < height; y++)
		for (let x = from; x < width; x++) {
			const at = y * width + x;
			if (hole[at]) continue;
			(counts[x - from] as number)++;
			for (let part = 0; part < 3; part++)
				(sums[(x - from) * 3 + part] as number) += data[
					at * 4 + part
				] as number;
		}
	const reach = Math.ceil(count / parts / 2);
	const meanAround = (column: number, part: number) => {
		let [sum, all] = [0, 0];
		const end = Math.min(count - 1, column + reach);
		for (let each = Math.max(0, column - reach); each <= end; each++) {
			sum += sums[each * 3 + part] as number;
			all += counts[each] as number;
		}
		return all ? sum / all : 0;
	};
	for (let column = 0; column < count; column++) {
		if (!counts[column]) continue;
		for (let part = 0; part < 3; part++) {
			const more = meanAround(column, part) - meanAround(0, part);
			for (let y = 0; y < height; y++) {
				const at = y * width + from + column;
				if (!hole[at]) (data[at * 4 + part] as number) -= more;
			}
		}
	}
}
