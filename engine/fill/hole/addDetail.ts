import type { Level } from "../raster.ts";
import { type Found, patchReach } from "./matches.ts";

/**
 * Enlarges a hole that was filled at half the size, and adds what its likes have in finer
 * detail: copied, not mixed, so that it stays sharp.
 */
export function addDetail(
	half: Level,
	{ width, data, missing }: Level,
	{ level: small, matches: { likes } }: Found,
): void {
	const own = new Float64Array(4);
	const likely = new Float64Array(4);
	let times = 0;
	while (small.width << times < width) times++;
	for (const at of missing) {
		const y = Math.trunc(at / width);
		const x = at - y * width;
		const middleX = within(x >> times, small.width);
		const middleY = within(y >> times, small.height);
		const like = likes[middleY * small.width + middleX] as number;
		enlarged(half, x, y, own);
		// Beside an edge that was painted through the hole, a pixel may be missing only here.
		if (like < 0) {
			for (let part = 0; part < 4; part++)
				data[at * 4 + part] = own[part] as number;
			continue;
		}
		const likeY = Math.trunc(like / small.width);
		const likeX = like - likeY * small.width;
		const fromX = x + ((likeX - middleX) << times);
		const fromY = y + ((likeY - middleY) << times);
		const from = fromY * width + fromX;
		enlarged(half, fromX, fromY, likely);
		for (let part = 0; part < 4; part++)
			data[at * 4 + part] =
				(own[part] as number) +
				(data[from * 4 + part] as number) -
				(likely[part] as number);
	}
}

const within = (middle: number, side: number) =>
	Math.min(Math.max(middle, patchReach), side - patchReach - 1);

/** The picture of half the size at a pixel of the whole one, smooth in between. */
function enlarged(
	{ width, height, data }: Level,
	x: number,
	y: number,
	to: Float64Array,
): void {
	const left = (x - 1) >> 1;
	const top = (y - 1) >> 1;
	const across = x & 1 ? 0.25 : 0.75;
	const down = y & 1 ? 0.25 : 0.75;
	const x0 = Math.max(left, 0);
	const x1 = left + 1 < width ? left + 1 : width - 1;
	const y0 = Math.max(top, 0) * width;
	const y1 = (top + 1 < height ? top + 1 : height - 1) * width;
	for (let part = 0; part < 4; part++) {
		const above =
			(data[(y0 + x0) * 4 + part] as number) * (1 - across) +
			(data[(y0 + x1) * 4 + part] as number) * across;
		const below =
			(data[(y1 + x0) * 4 + part] as number) * (1 - across) +
			(data[(y1 + x1) * 4 + part] as number) * across;
		to[part] = above * (1 - down) + below * down;
	}
}
