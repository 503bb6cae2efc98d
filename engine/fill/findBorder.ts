import type { Margins } from "./growRaster.ts";
import type { Raster } from "./raster.ts";

/** A border is no wider than this, by the picture's longer side. */
const widest = 0.02;
/** It ends within so many lines … */
const soft = 3;
/** … all along: but for so many of these parts of a line … */
const parts = 12;
const mostOther = 3;
/** … the colour changes there by so much, and by so much more than it usually does farther in. */
const leastChange = 3;
const sudden = 5;

/**
 * How wide the lines are, in pixels, that stand around a scanned picture: paper, or the edge of
 * a slide. They are none of what the picture shows.
 */
export function findBorder({ width, height, data }: Raster): Margins {
	const deep = Math.ceil(widest * Math.max(width, height));
	/** The mean colours of a line's parts. */
	const colorsOf = (first: number, along: number, count: number) => {
		const colors = new Float32Array(parts * 3);
		for (let place = 0; place < count; place++) {
			const part = Math.trunc((place * parts) / count);
			for (let color = 0; color < 3; color++)
				(colors[part * 3 + color] as number) +=
					((data[(first + place * along) * 4 + color] as number) * parts) /
					count;
		}
		return colors;
	};
	const widthOn = (
		first: number,
		inwards: number,
		along: number,
		count: number,
	) => {
		const lines = Array.from({ length: 4 * deep }, (_, line) =>
			colorsOf(first + line * inwards, along, count),
		);
		const changes = lines
			.slice(soft)
			.map((colors, line) => difference(colors, lines[line] as Float32Array));
		const within = changes.slice(deep).sort((a, b) => a - b);
		const usual = within[within.length >> 1] as number;
		const least = Math.max(leastChange, sudden * usual);
		const last = changes.slice(0, deep).findLastIndex(
			(change, line) =>
				change > least &&
				// Behind the gap between two boards there is another board.
				difference(
					lines[0] as Float32Array,
					lines[line + 2 * soft] as Float32Array,
				) > least,
		);
		return last < 0 ? 0 : last + soft - 1;
	};
	if (Math.min(width, height) < 4 * deep)
		return { top: 0, right: 0, bottom: 0, left: 0 };
	const end = width * height - 1;
	return {
		top: widthOn(0, width, 1, width),
		right: widthOn(end, -1, -width, height),
		bottom: widthOn(end, -width, -1, width),
		left: widthOn(0, 1, width, height),
	};
}

/** How much most parts of two lines differ. */
function difference(one: Float32Array, other: Float32Array): number {
	const by = one.map((value, at) => Math.abs(value - (other[at] as number)));
	const most = Float32Array.from({ length: parts }, (_, part) =>
		Math.max(...by.subarray(part * 3, part * 3 + 3)),
	);
	return most.sort()[mostOther] as number;
}
