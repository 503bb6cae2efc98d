import type { RoughMask } from "../roughMask.ts";

interface Part {
	places: number[];
	/** Which sides of the picture it touches: left, top, right, bottom. */
	touches: [boolean, boolean, boolean, boolean];
}

/** What is likelier than `least` and hangs together. */
export function partsOf(
	{ width, height, shares }: RoughMask,
	least = 0.5,
): Part[] {
	const isOpen = new Uint8Array(shares.length);
	for (let at = 0; at < isOpen.length; at++)
		isOpen[at] = +((shares[at] as number) > least);
	const parts: Part[] = [];
	for (let start = 0; start < isOpen.length; start++) {
		if (!isOpen[start]) continue;
		const part: Part = {
			places: [start],
			touches: [false, false, false, false],
		};
		isOpen[start] = 0;
		for (const at of part.places) {
			const x = at % width;
			const y = Math.floor(at / width);
			const sides = [x === 0, y === 0, x === width - 1, y === height - 1];
			for (const [side, away] of [-1, -width, 1, width].entries()) {
				if (sides[side]) part.touches[side] = true;
				else if (isOpen[at + away]) {
					isOpen[at + away] = 0;
					part.places.push(at + away);
				}
			}
		}
		parts.push(part);
	}
	return parts;
}

/** The same told for each place: the number of its part, or -1 where nothing is there. */
export function numberedParts(
	width: number,
	isThere: readonly boolean[],
): { partAt: Int32Array; sizes: number[] } {
	const parts = partsOf({
		width,
		height: isThere.length / width,
		shares: Float32Array.from(isThere, Number),
	});
	const partAt = new Int32Array(isThere.length).fill(-1);
	for (const [number, { places }] of parts.entries())
		for (const at of places) partAt[at] = number;
	return { partAt, sizes: parts.map(({ places }) => places.length) };
}
