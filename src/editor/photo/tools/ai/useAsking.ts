import { useState } from "react";
import { handleProcessUiError } from "../../../../ui/process/processUi.ts";
import { useValue } from "../../../../ui/useNotifier.ts";
import { usePhotoSession } from "../../usePhotoSession.ts";

/**
 * Runs what the user has asked for once, however often they tap, and tells them of a failure.
 * `isAsking` also holds while the open tool works on something else.
 */
export function useAsking() {
	const { toolbox } = usePhotoSession();
	const isWorking = useValue(toolbox.isWorking);
	const [isRunning, setRunning] = useState(false);
	const ask = async (work: () => Promise<unknown>) => {
		if (isRunning) return;
		setRunning(true);
		try {
			await work();
		} catch (error) {
			await handleProcessUiError(error);
		} finally {
			setRunning(false);
		}
	};
	return { isAsking: isRunning || isWorking, ask };
}
