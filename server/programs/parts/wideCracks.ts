import type { Raster } from "../../../engine/fill/raster.ts";
import { joinCracks } from "./joinCracks.ts";
import { lengthOf, raggednessOf } from "./lines.ts";
import { medianNear } from "./medianNear.ts";
import { partsOf } from "./partsOf.ts";

/** About so long is the print's longer side where wide cracks are as thin as scratches. */
const seenSidePixels = 400;
/** So much lighter is the bare paper of a crack than the print around it, of 255 … */
const paperLevels = 10;
/** … within so many pixels, which is wider than any crack. */
const groundReachPixels = 8;
/** What the model says at least of what may be a crack, … */
const possibleDamage = 0.4;
/** … and in the mean of what is one: so much more where both sides of it differ. */
const likelyDamage = 0.57;
const doubtByUnlikeness = 0.25;
/** Cracks are longer than this, by the print's longer side, … */
const shortestCrackShare = 0.1;
/** … wider than wires and ropes, of which less than this has others on all sides, … */
const leastWideShare = 0.16;
/** … and less straight than anything that people have made. */
const raggedPixels = 0.27;
/** So far from its middle, in pixels, the print is seen on both sides of a crack. */
const besidePixels = 7;
/** Both sides are the same there, but for this share of the crack's contrast: along somebody's shoulder they aren't. */
const mostUnlikeShare = 0.42;
/** Cracks are so long together: a single bright line may be anything. */
const leastCrackedShare = 0.4;
/** Of collars and stripes of cloth more than this lies further than two pixels from their edges. */
const mostSolidShare = 0.12;
/** A pixel belongs to a crack from this share of its contrast on. */
const edgeShare = 0.2;

/** What a model says of each pixel of a picture, from 0 to 1. */
type Look = (picture: Raster) => Promise<Float32Array>;

/**
 * Finds cracks and folds that are too wide for the model, which knows scratches: it sees them in
 * a small picture. Gives the pixels of each, and none where a print isn't cracked.
 */
export async function wideCracks(
	picture: Raster,
	look: Look,
): Promise<number[][]> {
	const { width, height } = picture;
	const times = Math.max(1, Math.max(width, height) / seenSidePixels);
	const small = reduced(picture, times);
	const shares = await look(small);
	const light = lightOf(small);
	const ground = medianNear(
		light,
		small.width,
		small.height,
		groundReachPixels,
	);
	const isLine = Uint8Array.from(shares, (share, at) =>
		Number(
			share > possibleDamage &&
				(light[at] as number) - (ground[at] as number) > paperLevels,
		),
	);
	const longest = Math.max(small.width, small.height);
	const isThere = isLine.slice();
	const meanOf = (part: readonly number[]) =>
		part.reduce((sum, at) => sum + (shares[at] as number), 0) / part.length;
	const lines = partsOf(isLine, small.width).filter((part) => {
		if (solidShare(part, isThere, small.width, 2) > mostSolidShare)
			return false;
		const unlike = unlikenessBeside(part, small, light);
		return (
			unlike < mostUnlikeShare &&
			meanOf(part) > likelyDamage + doubtByUnlikeness * unlike
		);
	});
	const all = lines.reduce((sum, part) => {
		const length = lengthOf(part, small.width);
		const isCrack =
			length > shortestCrackShare * longest &&
			solidShare(part, isThere, small.width, 1) > leastWideShare &&
			raggednessOf(part, shares, small.width) > raggedPixels;
		return isCrack ? sum + length : sum;
	}, 0);
	if (all < leastCrackedShare * longest) return [];
	const own = lightOf(picture);
	const enlarged = (part: readonly number[], isWhole: boolean) => {
		const found = new Set<number>();
		for (const at of part) {
			const [x, y] = [at % small.width, Math.floor(at / small.width)];
			const base = ground[at] as number;
			const least = base + edgeShare * ((light[at] as number) - base);
			const from = (place: number) =>
				Math.floor(Math.max(0, place - 1) * times);
			const end = (place: number, side: number) =>
				Math.min(side, Math.ceil((place + 2) * times));
			for (let row = from(y); row < end(y, height); row++)
				for (let column = from(x); column < end(x, width); column++) {
					const to = row * width + column;
					if (isWhole || (own[to] as number) > least) found.add(to);
				}
		}
		return [...found];
	};
	const between = joinCracks(lines, {
		width: small.width,
		height: small.height,
		lighter: light.map((value, at) => value - (ground[at] as number)),
	});
	return [
		...lines.map((line) => enlarged(line, false)),
		// Across an eye or a mouth, only what comes from beyond is a crack.
		...between.map(({ way, piece }) => [
			...enlarged(piece, false),
			...enlarged(way, true),
		]),
	];
}

/** How much of a part lies deeper in it than so many pixels. */
function solidShare(
	part: readonly number[],
	isThere: Uint8Array,
	width: number,
	depth: number,
): number {
	const isDeep = (at: number) => {
		for (let down = -depth; down <= depth; down++)
			for (let right = -depth; right <= depth; right++)
				if (!isThere[at + down * width + right]) return false;
		return true;
	};
	return part.filter(isDeep).length / part.length;
}

/** How much the ground differs from one side of a line to the other, beside the line's contrast. */
function unlikenessBeside(
	part: readonly number[],
	{ width, height, data }: Raster,
	light: Float32Array,
): number {
	const unlike = part.map((at) => {
		const [x, y] = [at % width, Math.floor(at / width)];
		let [contrast, apart] = [Number.NEGATIVE_INFINITY, 0];
		for (const [right, down] of [
			[besidePixels, 0],
			[0, besidePixels],
			[besidePixels * Math.SQRT1_2, besidePixels * Math.SQRT1_2],
			[besidePixels * Math.SQRT1_2, -besidePixels * Math.SQRT1_2],
		] as const) {
			const [one, other] = [1, -1].map((way) => {
				const column = Math.round(x + way * right);
				const row = Math.round(y + way * down);
				const isInside =
					column >= 0 && row >= 0 && column < width && row < height;
				return isInside ? row * width + column : -1;
			}) as [number, number];
			if (one < 0 || other < 0) continue;
			const clear =
				(light[at] as number) -
				Math.max(light[one] as number, light[other] as number);
			if (clear <= contrast) continue;
			contrast = clear;
			apart = [0, 1, 2].reduce(
				(sum, color) =>
					sum +
					Math.abs(
						(data[one * 4 + color] as number) -
							(data[other * 4 + color] as number),
					) /
						3,
				0,
			);
		}
		return contrast < 0 ? 1 : apart / Math.max(contrast, paperLevels);
	});
	unlike.sort((one, other) => one - other);
	return unlike[unlike.length >> 1] as number;
}

const lightOf = ({ width, height, data }: Raster) =>
	new Float32Array(width * height).map((_, at) => data[at * 4 + 1] as number);

/** So many times smaller; each pixel is the mean of those that it shows. */
function reduced(
	{ width: across, height: down, data: pixels }: Raster,
	times: number,
): Raster {
	const [width, height] = [across, down].map((side) =>
		Math.max(1, Math.round(side / times)),
	) as [number, number];
	const data = new Uint8ClampedArray(width * height * 4);
	for (let y = 0, to = 0; y < height; y++)
		for (let x = 0; x < width; x++)
			for (let part = 0; part < 4; part++, to++) {
				let [sum, count] = [0, 0];
				const from = (place: number, side: number) =>
					Math.min(side - 1, Math.floor(place * times));
				const end = (place: number, side: number) =>
					Math.min(side, Math.ceil((place + 1) * times));
				for (let row = from(y, down); row < end(y, down); row++)
					for (
						let column = from(x, across);
						column < end(x, across);
						column++
					) {
						sum += pixels[(row * across + column) * 4 + part] as number;
						count++;
					}
				data[to] = sum / count;
			}
	return { width, height, data };
}
