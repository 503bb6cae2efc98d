import { useRef } from "react";

/**
 * Leads through sections that lie in one grid: a tap on a tab scrolls to its section, and
 * scrolling opens the tab of the section that is seen. The first tile of every section but
 * the first one carries its name.
 */
export function useSectionScroll(
	firstName: string | undefined,
	open: (name: string | undefined) => void,
) {
	const list = useRef<HTMLDivElement>(null);
	/** The grid scrolls by itself, as when it opens; the tabs on the way stay closed. */
	const isLed = useRef(true);
	const firstTiles = () => [
		...(list.current?.querySelectorAll<HTMLElement>("[data-section]") ?? []),
	];
	const distance = (tile: HTMLElement) =>
		tile.getBoundingClientRect().top -
		(list.current?.getBoundingClientRect().top ?? 0);
	return {
		list,
		lead(name: string) {
			const first = firstTiles().find((tile) => tile.dataset.section === name);
			isLed.current = true;
			if (first) first.scrollIntoView({ behavior: "smooth", block: "start" });
			else list.current?.scrollTo({ top: 0, behavior: "smooth" });
			open(name);
		},
		/** A finger or a wheel takes over. */
		takeOver() {
			isLed.current = false;
		},
		follow() {
			if (isLed.current) return;
			const near = (tile: HTMLElement) =>
				distance(tile) < tile.offsetHeight / 4;
			open(firstTiles().findLast(near)?.dataset.section ?? firstName);
		},
	};
}
