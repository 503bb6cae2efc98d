import { boxBlur } from "../mask/boxBlur.ts";
import type { Margins, Sides } from "./growRaster.ts";
import { plainSide } from "./plainSide.ts";
import type { Raster } from "./raster.ts";

/** A side is judged at a size at which the photo's own longer side has so many pixels. */
export const judgedSide = 267;
/** Narrower margins show too little to be judged. */
const narrowest = 4;
/** Parts of this size, in pixels, are compared with those of the photo. */
const partSide = 8;
const partStep = 4;
/** A side is looked at in this many windows that overlap by half. */
const windows = 15;

/**
 * How much each sign of made-up pictures counts, and how much of them all is too much. Found by
 * looking at 475 sides of 98 photos, and telling which of them people would keep and show.
 */
const beside = {
	weights: {
		margin: 6.8,
		strange: 1.09,
		turned: 0.548,
		changed: 5.3,
		uneven: 0.501,
		spotted: 1.32,
	},
	most: 8.3,
};
const above: typeof beside = {
	weights: {
		margin: 3.73,
		strange: 0.473,
		turned: 1.92,
		changed: 2.35,
		uneven: 1.43,
		spotted: 2.24,
	},
	most: 10.1,
};

export type Signs = typeof beside.weights;

/** The sides of a picture that went on beyond a photo and look made up. */
export function poorSides(picture: Raster, margins: Margins): Sides {
	const isPoor = (side: keyof Margins) => {
		const signs = signsOf(picture, margins, side);
		if (!signs) return false;
		const isBeside = side === "left" || side === "right";
		const { weights, most } = isBeside ? beside : above;
		let sum = 0;
		for (const [name, weight] of Object.entries(weights))
			sum += weight * Math.log1p(signs[name as keyof Signs]);
		return sum > most;
	};
	return {
		top: isPoor("top"),
		right: isPoor("right"),
		bottom: isPoor("bottom"),
		left: isPoor("left"),
	};
}

/** Nothing where a side is new by little or nothing, or plain. */
function signsOf(
	picture: Raster,
	margins: Margins,
	side: keyof Margins,
): Signs | undefined {
	const margin = margins[side];
	if (margin < narrowest) return undefined;
	const turned = turn(picture, margins, side);
	if (plainSide(turned, margin)) return undefined;
	const { width, height } = turned;
	const own = width - margin;
	const near = margin + Math.min(own, Math.max(margin, Math.round(own / 5)));
	const { along, across } = changesOf(turned);
	const both = along.map((value, at) => value + (across[at] as number));
	const mean = (
		values: Float32Array,
		left: number,
		right: number,
		top = 0,
		bottom = height,
	) => {
		let sum = 0;
		for (let y = top; y < bottom; y++)
			for (let x = left; x < right; x++) sum += values[y * width + x] as number;
		return sum / Math.max(1, (right - left) * (bottom - top));
	};

	let turnedMost = 0;
	let changed = 0;
	const depth = Math.max(3, Math.min(margin, 10));
	const tall = Math.floor((2 * height) / (windows + 1));
	for (let index = 0; index < windows; index++) {
		const top = Math.floor((index * height) / (windows + 1));
		const rows = [top, top + tall] as const;
		const inside = [
			margin + 1,
			Math.min(width, margin + 1 + 2 * depth),
		] as const;
		const outside = [Math.max(1, margin - 2 * depth), margin] as const;
		const ratio =
			((mean(across, ...inside, ...rows) + 2) *
				(mean(along, ...outside, ...rows) + 2)) /
			((mean(along, ...inside, ...rows) + 2) *
				(mean(across, ...outside, ...rows) + 2));
		turnedMost = Math.max(turnedMost, Math.abs(Math.log(ratio)));
		const [before, after] = [
			mean(both, margin + 1, margin + 1 + depth, ...rows),
			mean(both, Math.max(1, margin - depth), margin - 1, ...rows),
		];
		changed += Math.abs(Math.log((after + 2) / (before + 2))) / windows;
	}

	const light = lightOf(turned);
	const things = boxBlur(light, width, height, 2);
	const around = boxBlur(light, width, height, 10);
	const standsOut: number[] = [];
	let uneven = 0;
	for (let y = 0; y < height; y++)
		for (let x = 0; x < margin; x++) {
			const at = y * width + x;
			const ground = around[at] as number;
			standsOut.push(Math.abs((things[at] as number) - ground));
			uneven += ((light[at] as number) - ground) ** 2;
		}
	return {
		margin: margin / own,
		strange: strangeness(turned, along, across, margin, near),
		turned: turnedMost,
		changed,
		uneven: Math.sqrt(uneven / (margin * height)),
		spotted: quantile(standsOut, 0.99) / (quantile(standsOut, 0.5) + 1),
	};
}

/** Turns a picture so that a side of it lies on the left. What is new beside the photo belongs to the sides above and below. */
function turn(
	{ width, height, data }: Raster,
	{ top, bottom }: Margins,
	side: keyof Margins,
): Raster {
	const isBeside = side === "left" || side === "right";
	const long = isBeside ? height - top - bottom : width;
	const deep = isBeside ? width : height;
	const from = {
		left: top * width,
		right: top * width + width - 1,
		top: 0,
		bottom: (height - 1) * width,
	}[side];
	const step = { left: 1, right: -1, top: width, bottom: -width }[side];
	const stepAlong = isBeside ? width : 1;
	const turned = new Uint8ClampedArray(long * deep * 4);
	for (let y = 0; y < long; y++)
		for (let x = 0; x < deep; x++) {
			const at = (from + y * stepAlong + x * step) * 4;
			turned.set(data.subarray(at, at + 4), (y * deep + x) * 4);
		}
	return { width: deep, height: long, data: turned };
}

/** How much each place differs from the one before it: along the side, and across it. */
function changesOf({ width, height, data }: Raster) {
	const along = new Float32Array(width * height);
	const across = new Float32Array(width * height);
	const difference = (one: number, other: number) =>
		Math.max(
			Math.abs((data[one * 4] as number) - (data[other * 4] as number)),
			Math.abs((data[one * 4 + 1] as number) - (data[other * 4 + 1] as number)),
			Math.abs((data[one * 4 + 2] as number) - (data[other * 4 + 2] as number)),
		);
	for (let y = 0, at = 0; y < height; y++)
		for (let x = 0; x < width; x++, at++) {
			if (x) across[at] = difference(at, at - 1);
			if (y) along[at] = difference(at, at - width);
		}
	return { along, across };
}

const lightOf = ({ width, height, data }: Raster) =>
	Float32Array.from(
		{ length: width * height },
		(_, at) =>
			((data[at * 4] as number) +
				(data[at * 4 + 1] as number) +
				(data[at * 4 + 2] as number)) /
			3,
	);

/** How far most of what is new is from anything in the photo near it. */
function strangeness(
	picture: Raster,
	along: Float32Array,
	across: Float32Array,
	margin: number,
	near: number,
): number {
	const partsIn = (left: number, right: number) => {
		const parts: number[][] = [];
		for (let y = 0; y + partSide <= picture.height; y += partStep)
			for (let x = left; x + partSide <= right; x += partStep)
				parts.push(describe(picture, along, across, x, y));
		return parts;
	};
	const known = partsIn(margin, near);
	const distances = partsIn(0, margin).map((part) => {
		let least = Number.POSITIVE_INFINITY;
		for (const other of known) {
			let sum = 0;
			for (let index = 0; index < part.length; index++)
				sum += ((part[index] as number) - (other[index] as number)) ** 2;
			if (sum < least) least = sum;
		}
		return Math.sqrt(least);
	});
	return distances.length && known.length ? quantile(distances, 0.9) : 0;
}

/** A part's colour, its detail along and across the side, and its contrast. */
function describe(
	{ width, data }: Raster,
	along: Float32Array,
	across: Float32Array,
	left: number,
	top: number,
): number[] {
	const sums = [0, 0, 0];
	const squares = [0, 0, 0];
	let [alongSum, acrossSum] = [0, 0];
	for (let y = top; y < top + partSide; y++)
		for (let x = left; x < left + partSide; x++) {
			const at = y * width + x;
			alongSum += along[at] as number;
			acrossSum += across[at] as number;
			for (let part = 0; part < 3; part++) {
				const value = data[at * 4 + part] as number;
				(sums[part] as number) += value;
				(squares[part] as number) += value * value;
			}
		}
	const count = partSide ** 2;
	const means = sums.map((sum) => sum / count);
	const contrast = squares.reduce(
		(sum, square, part) =>
			sum +
			Math.sqrt(Math.max(0, square / count - (means[part] as number) ** 2)),
		0,
	);
	return [
		...means.map((mean) => mean / 2),
		(alongSum / count) * 3,
		(acrossSum / count) * 3,
		contrast / 2,
	];
}

function quantile(values: number[], share: number): number {
	const sorted = Float32Array.from(values).sort();
	return sorted[Math.floor(share * (sorted.length - 1))] as number;
}
