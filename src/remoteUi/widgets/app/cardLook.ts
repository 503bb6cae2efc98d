/** How cards stand beside the one in the middle. */
export interface CardRow {
	sideScale: number;
	farScale: number;
	/** For each place away from the middle. */
	turnDegrees: number;
	sideOpacity: number;
	farOpacity: number;
	/** How far the next card lies, in pixels. */
	step: number;
}

/** By how many places a card is away from the middle of a row without end. */
export function placeOf(card: number, position: number, count: number): number {
	const place = (((card - position) % count) + count) % count;
	return place > count / 2 ? place - count : place;
}

export function cardLook(place: number, count: number, row: CardRow) {
	const away = Math.abs(place);
	const side = Math.sign(place);
	const far = Math.min(Math.max(away - 1, 0), 1);
	return {
		x: side * Math.min(away, count / 2) * row.step,
		turn: side * Math.min(away, 2) * row.turnDegrees,
		scale:
			away <= 1
				? 1 + (row.sideScale - 1) * away
				: row.sideScale + (row.farScale - row.sideScale) * far,
		opacity: Math.min(Math.max(opacityAt(away, count, row), 0), 1),
	};
}

function opacityAt(away: number, count: number, row: CardRow): number {
	const { sideOpacity, farOpacity } = row;
	if (away <= 1) return 1 + (sideOpacity - 1) * away;
	if (away <= 2) return sideOpacity + (farOpacity - sideOpacity) * (away - 1);
	const rest = count / 2 - 2;
	return rest > 0 ? farOpacity * (1 - Math.min((away - 2) / rest, 1)) : 0;
}

/** Where the row comes to rest when a finger leaves it; a quick one takes it at least one card on. */
export function restOf(position: number, pixelsPerSecond: number): number {
	const nearest = Math.round(position);
	if (pixelsPerSecond < -300 && position >= nearest)
		return Math.floor(position) + 1;
	if (pixelsPerSecond > 300 && position <= nearest)
		return Math.ceil(position) - 1;
	return nearest;
}
