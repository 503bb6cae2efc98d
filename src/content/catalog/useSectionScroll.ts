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
	/** Where sections begin, and how far the grid is scrolled then; found once for each finger. */
	const begins = useRef<readonly { name?: string; top: number }[]>(undefined);
	const findBegins = () => {
		const grid = list.current;
		if (!grid) return [];
		const above = grid.getBoundingClientRect().top - grid.scrollTop;
		return firstTiles().map((tile) => {
			const { top, height } = tile.getBoundingClientRect();
			return { name: tile.dataset.section, top: top - above - height / 4 };
		});
	};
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
			begins.current = undefined;
		},
		follow() {
			if (isLed.current) return;
			begins.current ??= findBegins();
			const scrolled = list.current?.scrollTop ?? 0;
			const last = begins.current.findLast(({ top }) => top < scrolled);
			open(last?.name ?? firstName);
		},
	};
}
