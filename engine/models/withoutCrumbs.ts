import type { RoughMask } from "../mask/refineMask.ts";

/** Where something is seen at all. */
const leastShare = 0.25;
/** Of the largest piece. */
const crumb = 0.15;

/** A mask without the small pieces that lie apart from all large ones. */
export function withoutCrumbs(mask: RoughMask): RoughMask {
	const { width, shares } = mask;
	const pieceOf = new Int32Array(shares.length).fill(-1);
	const sizes: number[] = [];
	for (const start of shares.keys()) {
		if (pieceOf[start] !== -1 || (shares[start] as number) < leastShare)
			continue;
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
				if (pieceOf[next] === -1 && (shares[next] as number) >= leastShare) {
					pieceOf[next] = piece;
					open.push(next);
				}
		}
		sizes.push(size);
	}
	const least = crumb * Math.max(0, ...sizes);
	return {
		...mask,
		shares: shares.map((share, at) =>
			(sizes[pieceOf[at] as number] ?? 0) < least ? 0 : share,
		),
	};
}
