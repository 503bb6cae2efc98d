type Range = readonly [first: number, last: number];

/** Which letters a font of ours can draw, by their numbers. */
export function lettersOfFont(font: ArrayBuffer): ReadonlySet<number> {
	const view = new DataView(font);
	const letters = new Set<number>();
	for (const at of lettersTables(view))
		for (const [first, last] of rangesIn(view, at))
			for (let letter = first; letter <= last; letter++) letters.add(letter);
	return letters;
}

/** A font may list its letters several times, for old systems too. */
function lettersTables(view: DataView): number[] {
	for (let entry = 12; entry < 12 + 16 * view.getUint16(4); entry += 16) {
		if (view.getUint32(entry) !== cmap) continue;
		const table = view.getUint32(entry + 8);
		return Array.from(
			{ length: view.getUint16(table + 2) },
			(_, i) => table + view.getUint32(table + 8 + 8 * i),
		);
	}
	return [];
}

const cmap = 0x636d6170;

function rangesIn(view: DataView, at: number): Range[] {
	const format = view.getUint16(at);
	if (format === 12)
		return Array.from({ length: view.getUint32(at + 12) }, (_, i) => [
			view.getUint32(at + 16 + 12 * i),
			view.getUint32(at + 20 + 12 * i),
		]);
	if (format !== 4) return [];
	// The last range only marks the end.
	const size = view.getUint16(at + 6);
	return Array.from({ length: size / 2 - 1 }, (_, i) => [
		view.getUint16(at + 16 + size + 2 * i),
		view.getUint16(at + 14 + 2 * i),
	]);
}
