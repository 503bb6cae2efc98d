import type { Colors } from "../../mask/colors.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";

/** For each place of a picture: how far from there it lies in another one, in pixels. */
interface Ways extends Size {
	right: Int8Array;
	down: Int8Array;
}

/** A place is told by what lies so near to it. */
const reachPixels = 2;
/** Pictures are compared in so many sizes, each half as large as the one before. */
const levels = 4;
/** So far things get in the smallest one. */
const farthestPixels = 2;
/** Of equal places the nearest one counts; so much for a pixel. */
const costOfPixel = 0.002;

/** Small pictures are followed from place to place: each begins with the way of those around it. */
export function movementTo(from: Colors, to: Colors): Ways {
	const sizes = [[pixelsOf(from), pixelsOf(to)] as const];
	while (sizes.length < levels) {
		const [one, other] = sizes.at(-1) as (typeof sizes)[number];
		sizes.push([half(one), half(other)]);
	}
	let ways: Ways | undefined;
	for (const [one, other] of sizes.reverse()) {
		const coarse = ways;
		ways = coarse ? finer(coarse, one) : still(one);
		follow(one, other, ways, coarse ? 1 : farthestPixels);
	}
	return ways as Ways;
}

/** A mask of the other picture as it lies on this one. */
export function movedAlong(ways: Ways, mask: RoughMask): RoughMask {
	const { width, height, shares } = mask;
	const [right, down] = [ways.right, ways.down].map((steps) =>
		stretch(Float32Array.from(steps), ways, mask),
	) as [Float32Array, Float32Array];
	const [across, along] = [width / ways.width, height / ways.height];
	return {
		...mask,
		shares: shares.map((_, at) => {
			const x = (at % width) + (right[at] as number) * across;
			const y = Math.floor(at / width) + (down[at] as number) * along;
			const column = Math.min(width - 1, Math.max(0, Math.round(x)));
			const row = Math.min(height - 1, Math.max(0, Math.round(y)));
			return shares[row * width + column] as number;
		}),
	};
}

/** Red, green and blue side by side, from 0 to 255. */
interface Pixels extends Size {
	data: Uint8Array;
}

function pixelsOf({ width, height, red, green, blue }: Colors): Pixels {
	const data = new Uint8Array(3 * red.length);
	for (let at = 0, to = 0; at < red.length; at++) {
		data[to++] = 255 * (red[at] as number);
		data[to++] = 255 * (green[at] as number);
		data[to++] = 255 * (blue[at] as number);
	}
	return { width, height, data };
}

function half({ width, height, data }: Pixels): Pixels {
	const size = { width: (width + 1) >> 1, height: (height + 1) >> 1 };
	const smaller = new Uint8Array(3 * size.width * size.height);
	for (let y = 0, to = 0; y < size.height; y++)
		for (let x = 0; x < size.width; x++) {
			const right = 2 * x + 1 < width ? 3 : 0;
			const below = 2 * y + 1 < height ? 3 * width : 0;
			const at = 3 * (2 * y * width + 2 * x);
			for (let part = at; part < at + 3; part++)
				smaller[to++] =
					((data[part] as number) +
						(data[part + right] as number) +
						(data[part + below] as number) +
						(data[part + right + below] as number)) >>
					2;
		}
	return { ...size, data: smaller };
}

const still = ({ width, height }: Size): Ways => ({
	width,
	height,
	right: new Int8Array(width * height),
	down: new Int8Array(width * height),
});

function finer(coarse: Ways, size: Size): Ways {
	const ways = still(size);
	for (let y = 0, at = 0; y < size.height; y++)
		for (let x = 0; x < size.width; x++, at++) {
			const from = (y >> 1) * coarse.width + (x >> 1);
			ways.right[at] = 2 * (coarse.right[from] as number);
			ways.down[at] = 2 * (coarse.down[from] as number);
		}
	return ways;
}

function follow(from: Pixels, to: Pixels, ways: Ways, farthest: number): void {
	const { width, height, right, down } = ways;
	for (const step of [1, -1]) {
		const first = step > 0 ? 0 : width * height - 1;
		for (let count = 0, at = first; count < width * height; count++) {
			const x = at % width;
			const y = (at - x) / width;
			let [bestX, bestY] = [right[at] as number, down[at] as number];
			let least = Number.POSITIVE_INFINITY;
			const look = (toX: number, toY: number) => {
				const cost =
					differenceAt(from, to, x, y, toX, toY, least) +
					costOfPixel * (Math.abs(toX) + Math.abs(toY));
				if (cost >= least) return;
				least = cost;
				[bestX, bestY] = [toX, toY];
			};
			look(bestX, bestY);
			const beside = x - step;
			if (beside >= 0 && beside < width)
				look(right[at - step] as number, down[at - step] as number);
			const above = y - step;
			if (above >= 0 && above < height)
				look(
					right[at - step * width] as number,
					down[at - step * width] as number,
				);
			const [middleX, middleY] = [bestX, bestY];
			for (let row = -farthest; row <= farthest; row++)
				for (let column = -farthest; column <= farthest; column++)
					if (row || column) look(middleX + column, middleY + row);
			right[at] = bestX;
			down[at] = bestY;
			at += step;
		}
	}
}

/** How much the surroundings of two places differ; once it is more than `most`, only that it is. */
function differenceAt(
	{ width, height, data }: Pixels,
	{ data: other }: Pixels,
	x: number,
	y: number,
	right: number,
	down: number,
	most: number,
): number {
	const bound = most * 765 * (2 * reachPixels + 1) ** 2;
	let sum = 0;
	for (let row = -reachPixels; row <= reachPixels; row++) {
		const fromY = Math.min(height - 1, Math.max(0, y + row));
		const toY = Math.min(height - 1, Math.max(0, y + row + down));
		for (let column = -reachPixels; column <= reachPixels; column++) {
			const fromX = Math.min(width - 1, Math.max(0, x + column));
			const toX = Math.min(width - 1, Math.max(0, x + column + right));
			const at = 3 * (fromY * width + fromX);
			const there = 3 * (toY * width + toX);
			sum +=
				Math.abs((data[at] as number) - (other[there] as number)) +
				Math.abs((data[at + 1] as number) - (other[there + 1] as number)) +
				Math.abs((data[at + 2] as number) - (other[there + 2] as number));
		}
		if (sum > bound) break;
	}
	return sum / (765 * (2 * reachPixels + 1) ** 2);
}
