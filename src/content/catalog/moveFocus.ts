/** Arrow keys lead from tile to tile, as they lie on screen; Home and End to the ends. */
export function moveFocus(tiles: readonly HTMLElement[], key: string): boolean {
	const current = tiles.indexOf(document.activeElement as HTMLElement);
	const from = tiles[current];
	if (!from) return false;
	const towardsEnd = getComputedStyle(from).direction === "rtl" ? -1 : 1;
	const target = {
		ArrowRight: tiles[current + towardsEnd],
		ArrowLeft: tiles[current - towardsEnd],
		ArrowDown: nextRow(tiles.slice(current + 1), from),
		ArrowUp: nextRow(tiles.slice(0, current).reverse(), from),
		Home: tiles[0],
		End: tiles.at(-1),
	}[key];
	if (!target) return false;
	target.focus({ preventScroll: true });
	target.scrollIntoView({ block: "nearest", inline: "nearest" });
	return true;
}

/** The nearest in the first row that lies above or below. */
function nextRow(
	tiles: readonly HTMLElement[],
	from: HTMLElement,
): HTMLElement | undefined {
	const first = tiles.find(({ offsetTop }) => offsetTop !== from.offsetTop);
	const away = (tile: HTMLElement) =>
		Math.abs(tile.offsetLeft - from.offsetLeft);
	return tiles
		.filter(({ offsetTop }) => offsetTop === first?.offsetTop)
		.sort((a, b) => away(a) - away(b))[0];
}
