import { boxBlur } from "../../mask/boxBlur.ts";
import { colorOdds } from "../../mask/colorOdds.ts";
import type { Colors } from "../../mask/colors.ts";
import { sum } from "../../mask/parts/agreement.ts";
import { numberedParts } from "../../mask/parts/partsOf.ts";
import type { RoughMask } from "../../mask/roughMask.ts";
import { stretch } from "../../mask/stretch.ts";
import type { Size } from "../../render/placement.ts";

/** Each look sees edges a little elsewhere: what is no broader than twice that, in pixels of the colours, doesn't count. */
const edgePixels = 2;
/** Between these, many looks at people don't know together whether somebody is there. */
const undecided = [0.15, 0.85] as const;
/** Colours that are so much rarer in the subject than around it (as a logarithm) are those of the background. */
const rareOdds = 0.5;
/** So large, beside the subject, is what only seems to be a fault: all that is undecided, and each piece of the others. */
const most = {
	undecided: 0.05,
	background: 0.015,
	overlooked: 0.25,
};

interface Looks {
	/** What stands out, from afar and from nearer. */
	afar: RoughMask;
	closer: RoughMask;
	/** Somebody who shows their face; others, and things, are often overlooked. */
	people: RoughMask | undefined;
	/** People as many looks from nearby see them together, in a group. */
	near: RoughMask | undefined;
}

/**
 * Whether something else may be left in a cut-out, or somebody be incomplete: each place of it was
 * decided in the end, but whole pieces of it against what one of the looks has seen.
 */
export function looksWrong(
	subject: RoughMask,
	looks: Looks,
	colors: Colors,
): boolean {
	const sized = (mask: RoughMask) => stretch(mask.shares, mask, colors);
	const cutOut = sized(subject);
	const anything = [sized(looks.afar), sized(looks.closer)];
	const people = looks.people ? [sized(looks.people)] : [];
	const near = looks.near && sized(looks.near);
	const odds = colorOdds(colors, cutOut);
	const area = sum(cutOut);
	const isIn = (at: number) => (cutOut[at] as number) > 0.5;
	const isDenied = (look: Float32Array, at: number) =>
		isIn(at) && (look[at] as number) < 0.5;
	const pieces = (isPart: (at: number) => boolean) => {
		const parts = Array.from(cutOut, (_, at) => isPart(at));
		return broadPieces(parts, colors).map((size) => size / area);
	};
	const largestPiece = (isPart: (at: number) => boolean) =>
		Math.max(0, ...pieces(isPart));

	const open = near
		? pieces((at) => {
				const share = near[at] as number;
				return share > undecided[0] && share < undecided[1];
			})
		: [];
	const isBackground = (at: number) =>
		(odds[at] as number) < -rareOdds &&
		[...anything, ...people].some((look) => isDenied(look, at));
	return (
		open.reduce((all, piece) => all + piece, 0) > most.undecided ||
		largestPiece(isBackground) > most.background ||
		anything.some(
			(look) => largestPiece((at) => isDenied(look, at)) > most.overlooked,
		)
	);
}

/** How large the pieces are that are broader than an edge, without that. */
function broadPieces(
	isPart: readonly boolean[],
	{ width, height }: Size,
): number[] {
	const inside = boxBlur(
		Float32Array.from(isPart, Number),
		width,
		height,
		edgePixels,
	);
	return numberedParts(
		width,
		Array.from(inside, (share) => share > 0.999),
	).sizes;
}
