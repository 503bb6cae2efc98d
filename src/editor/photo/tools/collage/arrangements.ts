import type { CollageCell } from "../../../../../engine/photo/collage.ts";

/** How photos stand beside each other: a place for each. */
export type Arrangement = readonly CollageCell[];

/** All good ways to arrange so many photos, in rows and in columns; the calmest first. */
export function arrangementsOf(count: number): Arrangement[] {
	const found = new Map<string, Arrangement>();
	for (let lines = 1; lines <= count; lines++) {
		const fewest = Math.floor(count / lines);
		const longer = count % lines;
		const sizes = Array.from({ length: lines }, (_, line) =>
			line < lines - longer ? fewest : fewest + 1,
		);
		for (const inLines of [sizes, sizes.toReversed()])
			for (const isTurned of [false, true]) {
				const cells = cellsOf(inLines, isTurned);
				const places = cells.map(({ left, top }) =>
					[left, top].map((side) => side.toFixed(3)).join(),
				);
				const name = places.sort().join(" ");
				if (!found.has(name)) found.set(name, cells);
			}
	}
	const all = [...found.values()].sort((a, b) => longest(a) - longest(b));
	// Long thin strips show little of a photo.
	return all.filter((cells, at) => !at || longest(cells) <= 4);
}

/** How much longer than wide, or wider than long, a place is at most. */
function longest(cells: Arrangement): number {
	const lengths = cells.map(({ width, height }) =>
		Math.max(width / height, height / width),
	);
	return Math.max(...lengths);
}

/** The fewer photos a line has, the higher it is. */
function cellsOf(sizes: readonly number[], isTurned: boolean): Arrangement {
	const heights = sizes.map((size) => 1 / size ** 0.5);
	const whole = heights.reduce((a, b) => a + b);
	let top = 0;
	return sizes.flatMap((size, line) => {
		const height = Number(heights[line]) / whole;
		const cells = Array.from({ length: size }, (_, at) =>
			isTurned
				? { left: top, top: at / size, width: height, height: 1 / size }
				: { left: at / size, top, width: 1 / size, height },
		);
		top += height;
		return cells;
	});
}
