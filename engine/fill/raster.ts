/** Pixels of four bytes each: red, green, blue, opacity. */
export interface Raster {
	width: number;
	height: number;
	data: Uint8ClampedArray;
}

/** A picture with a hole, at one of the sizes at which it is filled. */
export interface Level extends Raster {
	/** 1 for each pixel that is missing. */
	hole: Uint8Array;
	/** The places of the missing pixels. */
	missing: Int32Array;
}

export function levelOf(
	{ width, height, data }: Raster,
	hole: Uint8Array,
): Level {
	let count = 0;
	for (let at = 0; at < hole.length; at++) if (hole[at]) count++;
	const missing = new Int32Array(count);
	for (let at = 0, next = 0; at < hole.length; at++)
		if (hole[at]) missing[next++] = at;
	return { width, height, data, hole, missing };
}

/** At half the size. What mixes with the hole is missing, so the rest stays pure. */
export function halve({ width, height, data, hole }: Level): Level {
	const halfWidth = (width + 1) >> 1;
	const halfHeight = (height + 1) >> 1;
	const half = new Uint8ClampedArray(halfWidth * halfHeight * 4);
	const halfHole = new Uint8Array(halfWidth * halfHeight);
	for (let y = 0, to = 0; y < halfHeight; y++) {
		const down = y * 2 + 1 < height ? width : 0;
		for (let x = 0; x < halfWidth; x++, to++) {
			const right = x * 2 + 1 < width ? 1 : 0;
			const a = y * 2 * width + x * 2;
			const b = a + right;
			const c = a + down;
			const d = c + right;
			halfHole[to] =
				(hole[a] as number) |
				(hole[b] as number) |
				(hole[c] as number) |
				(hole[d] as number);
			for (let part = 0; part < 4; part++)
				half[to * 4 + part] =
					((data[a * 4 + part] as number) +
						(data[b * 4 + part] as number) +
						(data[c * 4 + part] as number) +
						(data[d * 4 + part] as number) +
						2) >>
					2;
		}
	}
	return levelOf(
		{ width: halfWidth, height: halfHeight, data: half },
		halfHole,
	);
}
