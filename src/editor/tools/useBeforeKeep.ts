import type { PanelsWord } from "./toolbox.ts";
import { useFromPanel } from "./useFromPanel.ts";

/** Lets ✓ wait for what the open tool still works out (see `PanelsWord`). */
export const useBeforeKeep = (
	toolbox: Pick<PanelsWord, "beforeKeep">,
	work: () => Promise<unknown>,
): void => useFromPanel(toolbox, "beforeKeep", work);
