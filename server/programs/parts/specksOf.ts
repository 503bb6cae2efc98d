import type { Raster } from "../../../engine/fill/raster.ts";
import { type Ground, type SmallThing, standingOut } from "./standingOut.ts";

/** Specks are smaller than this share of the print's longer side. */
const largestShare = 0.009;
/** So far around them, in pixels, nothing else is seen … */
const clearPixels = 4;
/** … beyond their soft edges. */
const softEdgePixels = 2;
/** The ground there differs by less than this, of 255 … */
const calmLevels = 7;
/** … and they differ from it by more, and by so many times what it differs by itself. */
const leastContrast = 12;
const clearTimes = 5;
const clearlyFar = 4;
/** Where more of the ground than this is like a speck, it is a piece of something longer. */
const mostAlike = 0.02;
/** Before so calm a ground, something can only be dust … */
const sureCertainty = 12;
/** … where there are so many: a few may be birds, or anything. */
const fewestSpecks = 5;
/** Dots of a pattern have so many neighbours of their size, within so many times the largest speck's. */
const ofPattern = { fewest: 2, within: 10, alike: 1.4, asClear: 0.7 };
/** Specks of fewer pixels are all alike. */
const smallestPixels = 10;
/** In pictures that are darker than this, lights are stars and lamps. */
const nightLight = 70;
/** On what is warmer than the whole picture by this, dark ones may be moles. */
const warmLevels = 15;

interface Print {
	picture: Raster;
	/** Whether there may be damage at these places. */
	isLikely: (part: readonly number[]) => boolean;
	/** Time has paled its colours: any speck on it is dust. */
	isFaded: boolean;
}

/**
 * Finds the dust on a print: small, and alone on calm ground. Buttons and leaves always have
 * something beside them.
 */
export function specksOf({ picture, isLikely, isFaded }: Print): number[][] {
	const side = Math.round(
		largestShare * Math.max(picture.width, picture.height),
	);
	const ground = standingOut(picture, side | 1);
	const colors = meanColors(picture);
	const found = ground.things.flatMap((thing) => {
		const { places } = thing;
		const certainty = isLikely(places)
			? certaintyOf(places, picture, ground, side, colors)
			: 0;
		const isSpeck = certainty && !isOfPattern(thing, ground, picture, side);
		return isSpeck ? { places, certainty } : [];
	});
	const sure = found.filter(
		({ certainty }) => certainty > sureCertainty,
	).length;
	return isFaded || sure >= fewestSpecks
		? found.map(({ places }) => places)
		: [];
}

/** Dust has all sizes; dots of a cloth and lamps in a row have one. */
function isOfPattern(
	speck: SmallThing,
	{ things }: Ground,
	{ width }: Raster,
	side: number,
): boolean {
	if (speck.places.length < smallestPixels) return false;
	const placeOf = ({ places: [at = 0] }: SmallThing) =>
		[at % width, Math.floor(at / width)] as const;
	const [x, y] = placeOf(speck);
	const like = things.filter((other) => {
		const [otherX, otherY] = placeOf(other);
		const times = other.places.length / speck.places.length;
		return (
			other !== speck &&
			Math.hypot(x - otherX, y - otherY) < ofPattern.within * side &&
			Math.max(times, 1 / times) < ofPattern.alike &&
			other.contrast > speck.contrast * ofPattern.asClear
		);
	});
	return like.length >= ofPattern.fewest;
}

interface Colors {
	light: number;
	warmth: number;
}

/** How many times a speck differs more from its ground than that does by itself; 0 for what is none. */
function certaintyOf(
	part: readonly number[],
	{ width, height, data }: Raster,
	{ light, liveliness }: Ground,
	side: number,
	whole: Colors,
): number {
	const columns = part.map((at) => at % width);
	const rows = part.map((at) => Math.floor(at / width));
	const [left, right] = [Math.min(...columns), Math.max(...columns)];
	const [top, bottom] = [Math.min(...rows), Math.max(...rows)];
	if (right - left >= side || bottom - top >= side) return 0;
	const beside: number[] = [];
	const reach = softEdgePixels + clearPixels;
	for (let y = top - reach; y <= bottom + reach; y++)
		for (let x = left - reach; x <= right + reach; x++) {
			if (x < 0 || y < 0 || x >= width || y >= height) return 0;
			const isBeside =
				x < left - softEdgePixels ||
				x > right + softEdgePixels ||
				y < top - softEdgePixels ||
				y > bottom + softEdgePixels;
			if (isBeside) beside.push(y * width + x);
		}
	const meanOf = (value: (at: number) => number) =>
		beside.reduce((sum, at) => sum + value(at), 0) / beside.length;
	const lightAt = (at: number) => light[at] as number;
	const mean = meanOf(lightAt);
	const differs = meanOf((at) => Math.abs(lightAt(at) - mean));
	const contrast = part.reduce((most, at) => {
		const by = lightAt(at) - mean;
		return Math.abs(by) > Math.abs(most) ? by : most;
	}, 0);
	const clear = Math.abs(contrast);
	const alike = beside.filter(
		(at) => Math.abs(lightAt(at) - mean) > clear / 2,
	).length;
	const middle = ((top + bottom) >> 1) * width + ((left + right) >> 1);
	const far = clear / ((liveliness[middle] as number) + 0.1);
	if (
		differs > calmLevels ||
		clear < Math.max(leastContrast, clearTimes * differs) ||
		far < clearlyFar ||
		alike > mostAlike * beside.length
	)
		return 0;
	const warmth = meanOf(
		(at) => (data[at * 4] as number) - (data[at * 4 + 2] as number),
	);
	const isScene =
		contrast > 0
			? whole.light < nightLight
			: warmth - whole.warmth > warmLevels;
	return isScene ? 0 : Math.min(far, clear / (differs + 0.1));
}

function meanColors({ data }: Raster): Colors {
	let [light, warmth] = [0, 0];
	for (let at = 0; at < data.length; at += 4) {
		light += data[at + 1] as number;
		warmth += (data[at] as number) - (data[at + 2] as number);
	}
	const count = data.length / 4;
	return { light: light / count, warmth: warmth / count };
}
