import type { Size } from "../render/placement.ts";

/** Between which two of `from` values each of `to` lies, and how near to the second. */
interface Between {
	first: Uint32Array;
	second: Uint32Array;
	share: Float32Array;
}

function between(from: number, to: number): Between {
	const places = Float32Array.from({ length: to }, (_, at) =>
		Math.min(from - 1, Math.max(0, ((at + 0.5) * from) / to - 0.5)),
	);
	const first = Uint32Array.from(places, Math.floor);
	return {
		first,
		second: first.map((at) => Math.min(from - 1, at + 1)),
		share: places.map((place, at) => place - (first[at] as number)),
	};
}

/** Gives the rows of a table of values as if it had another size, smooth in between. */
export function stretcher(from: Size, to: Size) {
	const columns = between(from.width, to.width);
	const rows = between(from.height, to.height);
	const mixed = new Float32Array(from.width);
	return (values: Float32Array, row: number, result: Float32Array): void => {
		const first = (rows.first[row] as number) * from.width;
		const second = (rows.second[row] as number) * from.width;
		const share = rows.share[row] as number;
		for (let at = 0; at < from.width; at++) {
			const value = values[first + at] as number;
			mixed[at] = value + share * ((values[second + at] as number) - value);
		}
		for (let at = 0; at < to.width; at++) {
			const value = mixed[columns.first[at] as number] as number;
			const next = mixed[columns.second[at] as number] as number;
			result[at] = value + (columns.share[at] as number) * (next - value);
		}
	};
}

/** The whole table at another size. */
export function stretch(
	values: Float32Array,
	from: Size,
	to: Size,
): Float32Array {
	const stretched = new Float32Array(to.width * to.height);
	const fill = stretcher(from, to);
	for (let row = 0; row < to.height; row++) {
		const start = row * to.width;
		fill(values, row, stretched.subarray(start, start + to.width));
	}
	return stretched;
}
