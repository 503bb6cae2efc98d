import type { Raster } from "../../../engine/fill/raster.ts";
import { boxBlur } from "../../../engine/mask/boxBlur.ts";
import { partsOf } from "./partsOf.ts";

/** What differs from its surroundings by less than this, of 255, is not seen … */
const leastLevels = 8;
/** … nor by less than so many times what they differ among themselves. */
const clearTimes = 5.5;
/** An edge beside something says no more than this of how lively its ground is. */
const liveliestLevels = 12;

export interface SmallThing {
	places: number[];
	/** By how much it differs from its surroundings, of 255. */
	contrast: number;
}

export interface Ground {
	/** How light each pixel is. */
	light: Float32Array;
	/** How much the pixels around each place differ from each other. */
	liveliness: Float32Array;
	/** What is lighter or darker than all around it, and smaller than `side`. */
	things: SmallThing[];
}

/** Finds all small things of a picture. */
export function standingOut(
	{ width, height, data }: Raster,
	side: number,
): Ground {
	const light = new Float32Array(width * height).map(
		(_, at) =>
			0.3 * (data[at * 4] as number) +
			0.59 * (data[at * 4 + 1] as number) +
			0.11 * (data[at * 4 + 2] as number),
	);
	const soft = boxBlur(light, width, height, 2);
	const liveliness = boxBlur(
		light.map((value, at) =>
			Math.min(liveliestLevels, Math.abs(value - (soft[at] as number))),
		),
		width,
		height,
		side,
	);
	const things = [light, negative(light)].flatMap((values) => {
		const without = withoutPits(values, width, height, side >> 1);
		const stands = without.map((value, at) => value - (values[at] as number));
		const isSeen = new Uint8Array(stands.length).map(
			(_, at) =>
				+(
					(stands[at] as number) >
					Math.max(leastLevels, clearTimes * (liveliness[at] as number))
				),
		);
		return partsOf(isSeen, width)
			.filter((places) => places.length < side ** 2)
			.map((places) => ({
				places,
				contrast: Math.max(...places.map((at) => stands[at] as number)),
			}));
	});
	return { light, liveliness, things };
}

const negative = (values: Float32Array) => values.map((value) => -value);

/** Fills what is darker than all around it, and no further across than twice this. */
const withoutPits = (
	values: Float32Array,
	width: number,
	height: number,
	reach: number,
) =>
	negative(
		largestNear(
			negative(largestNear(values, width, height, reach)),
			width,
			height,
			reach,
		),
	);

/** The largest value so far around each pixel. */
function largestNear(
	values: Float32Array,
	width: number,
	height: number,
	reach: number,
): Float32Array {
	const rows = values.slice();
	for (let y = 0; y < height; y++)
		for (let away = -reach; away <= reach; away++) {
			const end = y * width + width - Math.max(0, away);
			for (let at = y * width + Math.max(0, -away); at < end; at++) {
				const value = values[at + away] as number;
				if (value > (rows[at] as number)) rows[at] = value;
			}
		}
	const largest = rows.slice();
	for (let away = -reach; away <= reach; away++) {
		const end = (height - Math.max(0, away)) * width;
		for (let at = Math.max(0, -away) * width; at < end; at++) {
			const value = rows[at + away * width] as number;
			if (value > (largest[at] as number)) largest[at] = value;
		}
	}
	return largest;
}
