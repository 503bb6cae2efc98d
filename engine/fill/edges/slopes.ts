import type { Level } from "../raster.ts";

/** So far from the hole colours can be compared with those around them. */
export const clearancePixels = 3;

/** How colours change at each pixel: red, green and blue, to the right and downwards. */
export interface Slopes {
	width: number;
	height: number;
	across: Float32Array;
	down: Float32Array;
	/** How many steps a pixel is away from the hole: 0 inside, `farthest` for all far away. */
	rings: Uint8Array;
}

const farthestRing = 255;

export function slopesOf(level: Level): Slopes {
	const { width, height, data } = level;
	const soft = new Float32Array(width * height * 3);
	const across = new Float32Array(soft.length);
	const down = new Float32Array(soft.length);
	// Smooth along one axis and compared along the other, five pixels each.
	for (let y = 0; y < height; y++)
		for (let x = 2; x < width - 2; x++) {
			const at = y * width + x;
			for (let part = 0; part < 3; part++) {
				const from = at * 4 + part;
				const far = (data[from - 8] as number) + (data[from + 8] as number);
				const near = (data[from - 4] as number) + (data[from + 4] as number);
				const to = at * 3 + part;
				soft[to] = (far + 4 * near + 6 * (data[from] as number)) / 16;
				down[to] =
					((data[from + 8] as number) -
						(data[from - 8] as number) +
						2 * ((data[from + 4] as number) - (data[from - 4] as number))) /
					8;
			}
		}
	const row = width * 3;
	for (let at = 2 * row; at < soft.length - 2 * row; at++) {
		const far = (down[at - 2 * row] as number) + (down[at + 2 * row] as number);
		const near = (down[at - row] as number) + (down[at + row] as number);
		across[at] = (far + 4 * near + 6 * (down[at] as number)) / 16;
	}
	for (let at = 2 * row; at < soft.length - 2 * row; at++)
		down[at] =
			((soft[at + 2 * row] as number) -
				(soft[at - 2 * row] as number) +
				2 * ((soft[at + row] as number) - (soft[at - row] as number))) /
			8;
	return { width, height, across, down, rings: ringsAround(level) };
}

/** Steps away from the hole, as far as they are of use. */
function ringsAround({ width, height, hole, missing }: Level): Uint8Array {
	const rings = new Uint8Array(hole.length).fill(farthestRing);
	for (const at of missing) rings[at] = 0;
	let edge: number[] = Array.from(missing);
	for (let ring = 1; ring <= clearancePixels + 1; ring++) {
		const next: number[] = [];
		for (const at of edge) {
			const x = at % width;
			for (let row = at - width; row <= at + width; row += width)
				for (let step = -1; step <= 1; step++) {
					const to = row + step;
					if (x + step < 0 || x + step >= width) continue;
					if (to < 0 || to >= width * height || rings[to] !== farthestRing)
						continue;
					rings[to] = ring;
					next.push(to);
				}
		}
		edge = next;
	}
	return rings;
}
