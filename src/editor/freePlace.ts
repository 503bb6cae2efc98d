/** A part of a picture, in fractions of it. */
interface Place {
	left: number;
	top: number;
	right: number;
	bottom: number;
}

/** What lies between two places that are tried, in fractions of the picture. */
const stepAside = 0.02;

interface Box {
	/** What its words leave free on each side; a picture fills it. */
	margin?: number;
	/** Where it may lie; anywhere in the picture unless given. */
	room?: Place;
}

/** Words don't reach the sides of their box. */
const besideWords = 0.1;
const wholePicture: Place = { left: 0, top: 0, right: 1, bottom: 1 };

/**
 * The nearest place to the wanted one where what a new box shows covers no others, above all
 * below it. Where there is none, it covers as little as it can.
 */
export function freePlace(
	taken: readonly Place[],
	wanted: Place,
	{ margin = besideWords, room = wholePicture }: Box = {},
): Place {
	const width = wanted.right - wanted.left;
	const height = wanted.bottom - wanted.top;
	let best = wanted;
	let least = Number.POSITIVE_INFINITY;
	const tops = startsAround(wanted.top, height, room.top, room.bottom);
	const lefts = startsAround(wanted.left, width, room.left, room.right);
	for (const top of tops)
		for (const left of lefts) {
			const place = { left, top, right: left + width, bottom: top + height };
			const shown = inner(place, margin);
			const covered = taken.reduce(
				(sum, other) => sum + sharedArea(shown, other),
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

/** Where a length may begin between two ends, step by step on both sides of a place. */
function startsAround(
	place: number,
	length: number,
	from: number,
	to: number,
): number[] {
	const before = Math.floor((place - from) / stepAside);
	const behind = Math.floor((to - length - place) / stepAside);
	return Array.from(
		{ length: Math.max(0, before + behind) + 1 },
		(_, at) => place + (at - before) * stepAside,
	);
}

function inner({ left, top, right, bottom }: Place, margin: number): Place {
	const [across, down] = [(right - left) * margin, (bottom - top) * margin];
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
