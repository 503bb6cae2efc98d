import { useEffect, useRef, useState } from "react";
import { agreesToStop } from "../jobs/agreesToStop.ts";
import { handleProcessUiError } from "../ui/process/processUi.ts";
import { JobCancelledError } from "../ui/process/uiErrors.ts";

/** What a tool gets while it works. */
export interface Making {
	onProgress: (share: number) => void;
	/** From now on the app may be closed: the work goes on elsewhere. */
	onSent: () => void;
	/** The user has cancelled it, or left the screen: nobody waits here any more. */
	signal: AbortSignal;
}

/** One piece of work at a time: a second tap begins nothing. */
export function useMaking() {
	const [progress, setProgress] = useState<number>();
	const [isSent, setSent] = useState(false);
	const isMaking = useRef(false);
	const leaving = useRef(new AbortController());
	useEffect(() => {
		leaving.current = new AbortController();
		return () => leaving.current.abort();
	}, []);

	/** Gives nothing when there is no result, which the user has been told. */
	async function make<Result>(
		work: (making: Making) => Promise<Result | undefined>,
	): Promise<Result | undefined> {
		if (isMaking.current) return undefined;
		isMaking.current = true;
		setProgress(0);
		setSent(false);
		const { signal } = leaving.current;
		try {
			const result = await work({
				onProgress: setProgress,
				onSent: () => setSent(true),
				signal,
			});
			return signal.aborted ? undefined : result;
		} catch (error) {
			void handleProcessUiError(error);
			return undefined;
		} finally {
			isMaking.current = false;
			setProgress(undefined);
		}
	}
	const cancel = async () => {
		const waiting = leaving.current;
		if (!(await agreesToStop()) || waiting !== leaving.current) return;
		waiting.abort(new JobCancelledError());
		leaving.current = new AbortController();
	};
	return { progress, isSent, make, cancel };
}
