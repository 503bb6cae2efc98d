import type { MaskPicture } from "../mask/maskPicture.ts";
import { type RoughMask, refineMask } from "../mask/refineMask.ts";
import { stretch } from "../mask/stretch.ts";
import type { Size } from "../render/placement.ts";
import type { Models, OnLoading } from "./models.ts";
import { drawnSize, featuresOf, partAt } from "./objectAt.ts";
import { skyAnywhere, skySigns } from "./skySigns.ts";
import { withoutEdge } from "./withoutEdge.ts";

/** The model knows a picture by so many cells a side, and each of them by so many numbers. */
const cells = 64;
const numbers = 256;
/** Where a sky is so likely, there is one; and where it is as unlikely, there is none. */
const sure = 0.9;
/** A photo with less sky has none, nor has one that shows it between leaves only. */
const leastShare = 0.03;
const leastWhole = 8;
/** So many places tell the model what is sky, and what is not. */
const most = { places: 8, others: 6 };
/** At a picture's very edge the model is no good: so many of its places, or cells. */
const edge = { places: 3, cells: 1 };
const doubt = 4;

interface Cell {
	x: number;
	y: number;
}

/** The sky of a photo, also between branches; nothing when it shows none. */
export async function findSky(
	picture: ImageBitmap,
	models: Models,
	onLoading?: OnLoading,
): Promise<MaskPicture | undefined> {
	const features = await featuresOf(picture, models, onLoading);
	const likely = withoutEdge(likelySky(features, picture), edge.cells);
	const share = likely.shares.filter((each) => each > 0.5).length;
	if (share < leastShare * likely.shares.length) return undefined;
	const whole = cellsOf(likely, (each) => each > sure);
	if (whole.length < leastWhole) return undefined;
	const places = spreadOut(whole, most.places);
	const others = spreadOut(
		cellsOf(likely, (each) => each < 1 - sure),
		most.others,
	);
	const place = ({ x, y }: Cell) => ({
		x: (x + 0.5) / likely.width,
		y: (y + 0.5) / likely.height,
	});
	const part = await partAt(
		picture,
		features,
		places.map(place),
		others.map(place),
		models,
	);
	return refineMask(
		picture,
		agreed(withoutEdge(part, edge.places), likely),
		doubt,
	);
}

/** How likely each cell shows a sky. */
function likelySky(features: Float32Array, picture: Size): RoughMask {
	const { width, height } = drawnSize(picture, cells);
	const shares = new Float32Array(width * height);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			let signs = skyAnywhere + (skySigns[numbers] as number) * (y / height);
			for (let number = 0; number < numbers; number++)
				signs +=
					(skySigns[number] as number) *
					(features[number * cells ** 2 + y * cells + x] as number);
			shares[at] = 1 / (1 + Math.exp(-signs));
		}
	return { width, height, shares };
}

/** Those whose neighbours are the same. */
function cellsOf(
	{ width, height, shares }: RoughMask,
	is: (share: number) => boolean,
): Cell[] {
	const inside: Cell[] = [];
	const isAt = (x: number, y: number) =>
		x < 0 ||
		y < 0 ||
		x >= width ||
		y >= height ||
		is(shares[y * width + x] as number);
	for (let y = 0; y < height; y++)
		for (let x = 0; x < width; x++) {
			const around = [-1, 0, 1].every((down) =>
				[-1, 0, 1].every((across) => isAt(x + across, y + down)),
			);
			if (around) inside.push({ x, y });
		}
	return inside;
}

/** Some of them, each as far from the others as possible. */
function spreadOut(from: readonly Cell[], count: number): Cell[] {
	const chosen: Cell[] = [];
	const distances = from.map(() => Number.POSITIVE_INFINITY);
	let next = from[from.length >> 1];
	while (next && chosen.length < count) {
		chosen.push(next);
		let farthest = 0;
		for (const [at, { x, y }] of from.entries()) {
			const { x: toX, y: toY }: Cell = chosen.at(-1) as Cell;
			const distance = Math.min(
				distances[at] as number,
				Math.hypot(x - toX, y - toY),
			);
			distances[at] = distance;
			if (distance > (distances[farthest] as number)) farthest = at;
		}
		// Neighbours tell nothing new.
		next = (distances[farthest] as number) > 2 ? from[farthest] : undefined;
	}
	return chosen;
}

/** One knows the outline, the other one that it is a sky. */
function agreed(part: RoughMask, likely: RoughMask): RoughMask {
	const sky = stretch(likely.shares, likely, part);
	const odds = (share: number) => (share + 0.005) / (1.005 - share);
	const shares = part.shares.map((share, at) => {
		const both = odds(share) * odds(sky[at] as number);
		return both / (1 + both);
	});
	return { ...part, shares };
}
