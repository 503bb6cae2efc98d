/** A part of a picture, in fractions of it. */
interface Place {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/** What lies between two places that are tried, in fractions of the picture. */
const stepAside = 0.02;

/**
 * The nearest place to the wanted one where the words of a new box cover no others, above all
 * below it. Where there is none, they cover as little as they can.
 */
export function freePlace(taken: readonly Place[], wanted: Place): Place {
	const width = wanted.right - wanted.left;
	const height = wanted.bottom - wanted.top;
	let best = wanted;
	let least = Number.POSITIVE_INFINITY;
	for (const top of startsAround(wanted.top, height))
		for (const left of startsAround(wanted.left, width)) {
			const place = { left, top, right: left + width, bottom: top + height };
			const words = wordsIn(place);
			const covered = taken.reduce(
				(sum, other) => sum + sharedArea(words, other),
				0,
			);
			const away =
				Math.abs(top - wanted.top) + 2 * Math.abs(left - wanted.left);
			const isAbove = top < wanted.top ? stepAside / 2 : 0;
			const cost = 1000 * covered + away + isAbove;
			if (cost >= least) continue;
			least = cost;
			best = place;
		}
	return best;
}

/** Where a length may begin within the picture, step by step on both sides of a place. */
function startsAround(place: number, length: number): number[] {
	const before = Math.floor(place / stepAside);
	const behind = Math.floor((1 - length - place) / stepAside);
	return Array.from(
		{ length: Math.max(0, before + behind) + 1 },
		(_, at) => place + (at - before) * stepAside,
	);
}

/** They don't reach the sides of their box. */
function wordsIn({ left, top, right, bottom }: Place): Place {
	const [across, down] = [(right - left) / 10, (bottom - top) / 10];
	return {
		left: left + across,
		top: top + down,
		right: right - across,
		bottom: bottom - down,
	};
}

const sharedArea = (one: Place, other: Place) =>
	Math.max(
		0,
		Math.min(one.right, other.right) - Math.max(one.left, other.left),
	) *
	Math.max(
		0,
		Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top),
	);
