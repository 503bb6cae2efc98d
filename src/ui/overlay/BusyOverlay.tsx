import { Spinner } from "../components/Spinner.tsx";
import { useNotifier } from "../useNotifier.ts";
import styles from "./BusyOverlay.module.css";
import { busy } from "./busy.ts";

/** Covers the screen while something runs that it waits for. */
export function BusyOverlay() {
	useNotifier(busy);
	const shown = busy.shown;
	if (!shown) return null;
	const { label, percent } = shown;
	return (
		<div className={styles.busy} role="status">
			<Spinner size={56} />
			{percent !== undefined && (
				<div
					className={styles.bar}
					role="progressbar"
					aria-valuenow={percent}
					aria-label={label}
				>
					<div className={styles.fill} style={{ width: `${percent}%` }} />
					<span>{percent}%</span>
				</div>
			)}
			{label && <p>{label}</p>}
		</div>
	);
}
