import type { PanelsWord } from "./toolbox.ts";
import { useFromPanel } from "./useFromPanel.ts";

/** Tells whether the open panel has something that going back must not lose (see `PanelsWord`). */
export const useKeepsOnLeave = (
	toolbox: Pick<PanelsWord, "keepsOnLeave">,
	keeps: () => boolean,
): void => useFromPanel(toolbox, "keepsOnLeave", keeps);
