import { useEffect, useMemo, useState } from "react";
import { afterFrame } from "../../platform/afterFrame.ts";
import { logInfo } from "../../platform/log/appLog.ts";
import { runtimeStore } from "../../platform/preferences/stores.ts";

const known = "knowsToolGrid";
const readMs = 5000;

/** Tells once of the grid of all tools: whoever looks through the row is glad of it. */
export function useToolGridTip() {
	const [isShown, setShown] = useState(false);
	const steps = useMemo(
		() => ({
			begin: () => {
				if (runtimeStore.getBoolPreference(known)) return;
				void runtimeStore.setBoolPreference(known, true);
				setShown(true);
			},
			/** Also for those who have found the grid by themselves. */
			end: () => {
				void runtimeStore.setBoolPreference(known, true);
				setShown(false);
			},
		}),
		[],
	);
	useEffect(() => {
		if (!isShown) return;
		const timer = setTimeout(() => setShown(false), readMs);
		return () => {
			clearTimeout(timer);
			onShowcaseFinish();
		};
	}, [isShown]);
	return useMemo(() => ({ ...steps, isShown }), [steps, isShown]);
}

/** Notes that somebody has been shown something, once that is out of the way. */
function onShowcaseFinish(): void {
	logInfo("onFinish called");
	afterFrame(() => {
		logInfo(
			"Waiting for showcase overlay to fully dismiss before finishing flow...",
		);
		logInfo("_finishFlow called");
	});
}
