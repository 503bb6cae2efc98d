/** Pixels of four bytes each: red, green, blue, opacity. */
export interface Raster {
	width: number;
	height: number;
	data: Uint8ClampedArray;
}

/** A picture with a hole, at one of the sizes at which it is filled. */
export interface Level extends Raster {
	/** 1 for each pixel that is missing; 2 for those that stay, but must not be copied. */
	hole: Uint8Array;
	/** The places of the missing pixels. */
	missing: Int32Array;
}

export function levelOf(
	{ width, height, data }: Raster,
	hole: Uint8Array,
): Level {
	let count = 0;
	for (let at = 0; at < hole.length; at++) if (hole[at] === 1) count++;
	const missing = new Int32Array(count);
	for (let at = 0, next = 0; at < hole.length; at++)
		if (hole[at] === 1) missing[next++] = at;
	return { width, height, data, hole, missing };
}

/** At half the size. What mixes with the hole is missing, so the rest stays pure. */
export function halve({ width, height, data, hole }: Level): Level {
	const halfWidth = (width + 1) >> 1;
	const halfHeight = (height + 1) >> 1;
	const half = new Uint8ClampedArray(halfWidth * halfHeight * 4);
	const halfHole = new Uint8Array(halfWidth * halfHeight);
	const pixels = new Uint32Array(data.buffer, data.byteOffset, hole.length);
	const halfPixels = new Uint32Array(half.buffer);
	for (let y = 0, to = 0; y < halfHeight; y++) {
		const down = y * 2 + 1 < height ? width : 0;
		for (let x = 0; x < halfWidth; x++, to++) {
			const right = x * 2 + 1 < width ? 1 : 0;
			const one = y * 2 * width + x * 2;
			const two = one + right;
			const three = one + down;
			const four = three + right;
			const all =
				(hole[one] as number) |
				(hole[two] as number) |
				(hole[three] as number) |
				(hole[four] as number);
			halfHole[to] = all & 1 || all;
			const a = pixels[one] as number;
			const b = pixels[two] as number;
			const c = pixels[three] as number;
			const d = pixels[four] as number;
			// Two of the four bytes at a time have room for their sums.
			halfPixels[to] =
				((((a & even) + (b & even) + (c & even) + (d & even) + halves) >>> 2) &
					even) |
				((((((a >>> 8) & even) +
					((b >>> 8) & even) +
					((c >>> 8) & even) +
					((d >>> 8) & even) +
					halves) >>>
					2) &
					even) <<
					8);
		}
	}
	return levelOf(
		{ width: halfWidth, height: halfHeight, data: half },
		halfHole,
	);
}

const even = 0x00ff00ff;
const halves = 0x00020002;
