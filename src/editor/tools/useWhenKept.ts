import { useEffect } from "react";
import type { Toolbox } from "./toolbox.ts";
import { useFromPanel } from "./useFromPanel.ts";

/**
 * Has ✓ begin work beside the editing, with what the open panel has chosen (see `PanelsWord`).
 * Tools whose work has a price tell whether it `isWanted`.
 */
export function useWhenKept(
	toolbox: Pick<Toolbox<never>, "whenKept" | "isWanted">,
	work: () => Promise<unknown>,
	isWanted = false,
): void {
	useFromPanel(toolbox, "whenKept", work);
	useEffect(() => {
		toolbox.isWanted.value = isWanted;
		return () => {
			toolbox.isWanted.value = false;
		};
	}, [toolbox, isWanted]);
}
