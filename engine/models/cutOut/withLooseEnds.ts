import { numberedParts } from "../../mask/parts/partsOf.ts";
import { touches } from "../../mask/parts/touches.ts";
import type { Size } from "../../render/placement.ts";

/** Legs and mirrors hang on a thing by a short line: the square of its length is no more than so many times their size. */
const longestLineBySize = 7;

/**
 * A thing with the legs, hands and mirrors that its outline leaves out, as far as they stand out with it.
 * `largest` is how large they may be beside the rest.
 */
export function withLooseEnds(
	thing: Float32Array,
	subject: Float32Array,
	{ width }: Size,
	largest: number,
): Float32Array {
	const isThing = Array.from(thing, (share) => share > 0.5);
	const isLeft = isThing.map(
		(isThing, at) => !isThing && (subject[at] as number) > 0.5,
	);
	const { partAt, sizes } = numberedParts(width, isLeft);
	const border = sizes.map(() => 0);
	for (const [at, piece] of partAt.entries()) {
		if (piece < 0) continue;
		if (touches(isThing, width, at)) (border[piece] as number)++;
	}
	const most = largest * isThing.filter(Boolean).length;
	const isEnd = sizes.map((size, piece) => {
		const line = border[piece] as number;
		return line > 0 && line ** 2 < longestLineBySize * size && size < most;
	});
	return thing.map((share, at) =>
		isEnd[partAt[at] as number] ? (subject[at] as number) : share,
	);
}
