/** Scrolls a row sideways until `item` stands in its middle, as far as it can. */
export function scrollToMiddle(row: HTMLElement, item: HTMLElement): void {
	const rowBox = row.getBoundingClientRect();
	const itemBox = item.getBoundingClientRect();
	const away =
		itemBox.left + itemBox.width / 2 - (rowBox.left + rowBox.width / 2);
	if (Math.abs(away) >= 1) row.scrollBy({ left: away, behavior: "smooth" });
}
