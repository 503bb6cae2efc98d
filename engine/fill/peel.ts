import { type Matches, reach } from "./patches.ts";
import type { Level } from "./raster.ts";

/** What lies nearer is more likely to belong there: each pixel of the way counts as much as this. */
const nearness = 20;

/**
 * Fills a small hole ring by ring from its edge, each pixel with what the known patch has there
 * that fits best to what is around. Lines that end at the hole go on into it.
 */
export function peel(level: Level, { likes, isKnown }: Matches): void {
	const { width, height, data, hole, missing } = level;
	const isOpen = Uint8Array.from(hole);
	const known: number[] = [];
	for (let at = 0; at < isKnown.length; at++) if (isKnown[at]) known.push(at);
	let open = Array.from(missing);
	while (open.length) {
		const isAtEdge = (at: number) => {
			const x = at % width;
			return (
				(x > 0 && !isOpen[at - 1]) ||
				(x < width - 1 && !isOpen[at + 1]) ||
				(at >= width && !isOpen[at - width]) ||
				(at < width * (height - 1) && !isOpen[at + width])
			);
		};
		const ring = open.filter(isAtEdge);
		if (!ring.length) return;
		const colors = ring.map((at) => {
			const x = at % width;
			const y = Math.trunc(at / width);
			// Patches at the picture's edge lie beside the pixel.
			const middle =
				Math.min(Math.max(y, reach), height - reach - 1) * width +
				Math.min(Math.max(x, reach), width - reach - 1);
			const like = bestLike(level, isOpen, known, middle);
			likes[middle] = like;
			const from = (like + at - middle) * 4;
			return data.slice(from, from + 4);
		});
		for (const [index, at] of ring.entries()) {
			data.set(colors[index] as Uint8ClampedArray, at * 4);
			isOpen[at] = 0;
		}
		open = open.filter((at) => isOpen[at]);
	}
}

/** The known patch that differs least in those pixels that are there by now. */
function bestLike(
	{ width, data }: Level,
	isOpen: Uint8Array,
	known: readonly number[],
	middle: number,
): number {
	const there: number[] = [];
	for (let y = -reach; y <= reach; y++)
		for (let x = -reach; x <= reach; x++)
			if (!isOpen[middle + y * width + x]) there.push(y * width + x);
	const middleX = middle % width;
	const middleY = Math.trunc(middle / width);
	let best = 0;
	let least = Number.POSITIVE_INFINITY;
	for (const candidate of known) {
		const x = (candidate % width) - middleX;
		const y = Math.trunc(candidate / width) - middleY;
		let sum = nearness * Math.sqrt(x * x + y * y) * there.length;
		for (const away of there) {
			const a = (middle + away) * 4;
			const b = (candidate + away) * 4;
			const red = (data[a] as number) - (data[b] as number);
			const green = (data[a + 1] as number) - (data[b + 1] as number);
			const blue = (data[a + 2] as number) - (data[b + 2] as number);
			const texture = (data[a + 3] as number) - (data[b + 3] as number);
			sum += red * red + green * green + blue * blue + texture * texture;
			if (sum >= least) break;
		}
		if (sum >= least) continue;
		least = sum;
		best = candidate;
	}
	return best;
}
