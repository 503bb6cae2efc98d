import type { Raster } from "./raster.ts";

/** Parts this large are looked at, by the picture's longer side. */
const parts = 100;
/** A part fits where no more of it than this has colours that are new. */
const mostNew = 0.15;
/** Colours that take up less of what lies near are new. */
const leastShare = 0.001;
/** Colours differ by less where there is no edge between them. */
const soft = 8;

/**
 * Leaves only what looks like what lies near: right under a sky there are mountains. What lies
 * near are the columns from `from` up to `to`; `hole` becomes 2 where something else begins, and
 * behind it.
 */
export function keepAlike(
	{ width, height, data }: Raster,
	hole: Uint8Array,
	from: number,
	to: number,
): void {
	const counts = new Uint32Array(16 ** 3);
	const colorOf = (at: number) =>
		(((data[at * 4] as number) >> 4) << 8) |
		((data[at * 4 + 1] as number) & 0xf0) |
		((data[at * 4 + 2] as number) >> 4);
	let all = 0;
	for (let y = 0; y < height; y++)
		for (let x = from; x < to; x++) {
			const at = y * width + x;
			if (hole[at]) continue;
			(counts[colorOf(at)] as number)++;
			all++;
		}
	const isKnown = counts.map((_, color) => {
		let sum = 0;
		for (let red = -256; red <= 256; red += 256)
			for (let green = -16; green <= 16; green += 16)
				for (let blue = -1; blue <= 1; blue++)
					sum += counts[color + red + green + blue] ?? 0;
		return sum > leastShare * all ? 1 : 0;
	});
	const differs = (one: number, other: number) => {
		for (let part = 0; part < 3; part++) {
			const by =
				(data[one * 4 + part] as number) - (data[other * 4 + part] as number);
			if (Math.abs(by) > soft) return true;
		}
		return false;
	};
	const side = Math.max(2, Math.ceil(Math.max(width, height) / parts));
	for (let top = 0; top < height; top += side) {
		const bottom = Math.min(height, top + side);
		let isAlike = true;
		for (let left = to; left < width; left += side) {
			const right = Math.min(width, left + side);
			let fresh = 0;
			for (let y = top; isAlike && y < bottom; y++)
				for (let x = left; x < right; x++)
					fresh += isKnown[colorOf(y * width + x)] ? 0 : 1;
			// Light may change slowly: new colours are no other thing then.
			let apart = 0;
			for (let y = top; isAlike && fresh && y < bottom; y++)
				for (let x = left; x < right; x++)
					apart += differs(y * width + x, y * width + x - side) ? 1 : 0;
			isAlike &&=
				Math.min(fresh, apart) <= mostNew * (bottom - top) * (right - left);
			if (isAlike) continue;
			for (let y = top; y < bottom; y++)
				hole.fill(2, y * width + left, y * width + right);
		}
	}
}
