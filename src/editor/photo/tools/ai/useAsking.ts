import { useState } from "react";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { useBeforeKeep } from "../../../tools/useBeforeKeep.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/**
 * What the open tool is asked for: once, however often the user taps, and with a word about
 * each failure. Nothing stands for what can't be asked, or has been done. ✓ asks, too, where
 * there is nothing else to keep, and keeps the result when it is tapped again.
 */
export function useAsking(
	wanted: (() => Promise<unknown>) | undefined,
	/** What else ✓ has to wait for. */
	ready?: () => Promise<unknown>,
	hasOthers = false,
) {
	const { toolbox } = usePhotoSession();
	const isWorking = useValue(toolbox.isWorking);
	const [isRunning, setRunning] = useState(false);
	const ask = async () => {
		if (isRunning || !wanted) return;
		setRunning(true);
		try {
			await wanted();
		} catch (error) {
			await handleProcessUiError(error);
		} finally {
			setRunning(false);
		}
	};
	useBeforeKeep(toolbox, async () => {
		await ready?.();
		if (!wanted || hasOthers) return true;
		await ask();
		return false;
	});
	return { isAsking: isRunning || isWorking, ask: () => void ask() };
}
