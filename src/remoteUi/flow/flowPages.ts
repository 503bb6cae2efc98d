import type { RemoteFlow } from "./remoteFlow.ts";

/** A screen at its place among the pages that somebody sees. */
interface FlowPagePlan {
	/** The same for as long as the page is there, wherever it moves. */
	key: string;
	screen: string;
	/** Its place among the chosen ones, if it is there by choice. */
	branchIndex?: number;
	/** It shows how far the flow has come. */
	hasHeader: boolean;
}

/** The flow's screens, with those after the branch that have been chosen. */
export function pagesOf(
	{
		screens,
		branch,
		progressHeader,
	}: Pick<RemoteFlow, "screens" | "branch" | "progressHeader">,
	selected: readonly number[],
): FlowPagePlan[] {
	const always = screens.map((screen, at) => ({ key: `${at}`, screen }));
	const chosen = selected.map((index, at) => ({
		key: `chosen ${index} ${selected.slice(0, at).filter((it) => it === index).length}`,
		screen: branch?.screens[index] as string,
		branchIndex: at,
	}));
	const after = branch ? branch.afterIndex + 1 : 0;
	return [...always.slice(0, after), ...chosen, ...always.slice(after)].map(
		(page, at) => ({ ...page, hasHeader: progressHeader && at > 0 }),
	);
}

/** What a page hears of those that were chosen. */
export function branchDataOf(
	pages: readonly FlowPagePlan[],
	index: number,
): Record<string, unknown> {
	const isChosen = (at: number) => pages[at]?.branchIndex !== undefined;
	const total = pages.filter((_, at) => isChosen(at)).length;
	if (!total) return {};
	return {
		branchHasPrev: isChosen(index - 1),
		branchHasNext: isChosen(index + 1),
		...(isChosen(index) && {
			branchIndex: pages[index]?.branchIndex,
			branchTotal: total,
		}),
	};
}

/** The new choice that an event brings; nothing when it brings none. */
export function selectionOf(
	{ branch }: Pick<RemoteFlow, "branch">,
	selected: unknown,
): number[] | undefined {
	if (!branch || !Array.isArray(selected)) return undefined;
	return selected
		.filter((item) => typeof item === "number")
		.map(Math.trunc)
		.filter((index) => index >= 0 && index < branch.screens.length);
}
