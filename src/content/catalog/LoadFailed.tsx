/*
 * Shows that a catalog could not be loaded, and tries again on a tap or as soon as the browser is
 * back online.
 */
import { useEffect, useEffectEvent } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Button } from "../../ui/components/Button.tsx";
import styles from "./LoadFailed.module.css";

/** Stands where choices would be that could not be loaded. */
export function LoadFailed({ onRetry }: { onRetry: () => void }) {
	// Lets the listener, which is added once, call the `onRetry` of the latest render.
	const retry = useEffectEvent(onRetry);
	useEffect(() => {
		const tryAgain = () => retry();
		addEventListener("online", tryAgain);
		return () => removeEventListener("online", tryAgain);
	}, []);
	return (
		<div className={styles.failed} role="alert">
			{appStrings.catalogFailed}
			<Button size="small" kind="tonal" onClick={onRetry}>
				{appStrings.retry}
			</Button>
		</div>
	);
}
