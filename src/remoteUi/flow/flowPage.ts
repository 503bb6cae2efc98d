import { createContext, type RefObject, use } from "react";

/** The page of a flow that a widget stands on. */
interface FlowPage {
	/** Its place among the pages. */
	index: number;
	/** It is the one that is looked at. */
	isCurrent: boolean;
	/** The box in which all pages lie side by side; it scrolls as they are swiped. */
	pager: RefObject<HTMLElement | null>;
	/** What was chosen on it, for when it is laid out anew. */
	chosen: RefObject<readonly number[] | undefined>;
}

export const FlowPageScope = createContext<FlowPage | undefined>(undefined);

/** Whether movements may begin: their page is in sight, or they stand on none. */
export const useIsCurrentFlowPage = (): boolean =>
	use(FlowPageScope)?.isCurrent ?? true;
