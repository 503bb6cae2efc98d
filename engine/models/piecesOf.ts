/** Numbers the pieces of a mask that hang together, from 0 on; -1 where it has nothing. */
export function piecesOf(
	width: number,
	isThere: readonly boolean[],
): { pieceOf: Int32Array; sizes: number[] } {
	const pieceOf = new Int32Array(isThere.length).fill(-1);
	const sizes: number[] = [];
	for (const start of isThere.keys()) {
		if (pieceOf[start] !== -1 || !isThere[start]) continue;
		const piece = sizes.length;
		const open = [start];
		pieceOf[start] = piece;
		let size = 0;
		for (let at = open.pop(); at !== undefined; at = open.pop()) {
			size++;
			const x = at % width;
			const beside = [at - width, at + width];
			if (x > 0) beside.push(at - 1);
			if (x < width - 1) beside.push(at + 1);
			for (const next of beside)
				if (pieceOf[next] === -1 && isThere[next]) {
					pieceOf[next] = piece;
					open.push(next);
				}
		}
		sizes.push(size);
	}
	return { pieceOf, sizes };
}
