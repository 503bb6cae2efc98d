import type { PanelsWord } from "./toolbox.ts";
import { useFromPanel } from "./useFromPanel.ts";

/** Has ✓ begin work beside the editing, with what the open panel has chosen (see `PanelsWord`). */
export const useWhenKept = (
	toolbox: Pick<PanelsWord, "whenKept">,
	work: () => Promise<unknown>,
): void => useFromPanel(toolbox, "whenKept", work);
