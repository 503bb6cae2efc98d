/*
 * Covers the screen with a spinner, and a bar once a percentage is known, for as long as `busy`
 * has a run to show. The same name goes to screen readers through `sayIfLong`.
 */
import { useEffect } from "react";
import { appStrings } from "../../l10n/appStrings.ts";
import { Spinner } from "../components/Spinner.tsx";
import { useNotifier } from "../useNotifier.ts";
import styles from "./BusyOverlay.module.css";
import { busy } from "./busy.ts";
import { sayIfLong } from "./said.ts";

/** Covers the screen while something runs that it waits for. */
export function BusyOverlay() {
	useNotifier(busy);
	const { shown } = busy;
	const name = shown && (shown.label ?? appStrings.processing);
	useEffect(() => {
		if (!name) return;
		const news = sayIfLong(name);
		// A new name or the end of the run cancels the old news; a changed percentage alone leaves
		// it running.
		return () => void news.cancel();
	}, [name]);
	if (!shown) return null;
	const { label, percent } = shown;
	return (
		<div className={styles.busy}>
			<Spinner size={56} />
			{percent !== undefined && (
				<div
					className={styles.bar}
					role="progressbar"
					aria-valuenow={percent}
					aria-label={name}
				>
					<div className={styles.fill} style={{ width: `${percent}%` }} />
					<span>{percent}%</span>
				</div>
			)}
			{label && <p>{label}</p>}
		</div>
	);
}
