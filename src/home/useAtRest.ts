import { useState } from "react";
import { busy } from "../ui/overlay/busy.ts";
import { useIsUncovered } from "../ui/overlay/useLayer.ts";
import { useNotifier } from "../ui/useNotifier.ts";

/**
 * The value as it was when home was seen last. What is just being made would push the page
 * down before the editor covers it.
 */
export function useAtRest<T>(newest: T): T {
	const [shown, setShown] = useState(newest);
	useNotifier(busy);
	const isResting = useIsUncovered() && !busy.isRunning;
	if (isResting && shown !== newest) setShown(newest);
	return isResting ? newest : shown;
}
