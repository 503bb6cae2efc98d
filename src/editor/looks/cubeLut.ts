/** A colour table: `size`³ entries of red, green and blue from 0 to 1. */
export interface CubeLut {
	size: number;
	/** In the order of the file: red changes fastest. */
	data: Float32Array;
}

/** The table of a ".cube" file; undefined when its entries don't fill its size. */
export function parseCubeLut(text: string): CubeLut | undefined {
	let size: number | undefined;
	const values: number[] = [];
	for (const line of text.split("\n").map((line) => line.trim())) {
		if (
			line === "" ||
			/^(#|TITLE|DOMAIN_MIN|DOMAIN_MAX|LUT_1D_SIZE)/.test(line)
		)
			continue;
		const tokens = line.split(/\s+/);
		if (line.startsWith("LUT_3D_SIZE")) {
			const edge = Number(tokens.at(-1));
			size = Number.isInteger(edge) ? edge : undefined;
			continue;
		}
		const entry = tokens.slice(0, 3).map(Number);
		if (entry.length === 3 && !entry.some(Number.isNaN)) values.push(...entry);
	}
	if (!size || values.length !== 3 * size ** 3) return undefined;
	return {
		size,
		data: Float32Array.from(values, (value) => Math.min(1, Math.max(0, value))),
	};
}
