/*
 * Draws the toast in `currentToast` as a button that closes it. The live region around it is there
 * even without a toast, so that screen readers notice the text arriving. Another text gets a new
 * button.
 */
import { Icon } from "../icons/Icon.tsx";
import { useValue } from "../useNotifier.ts";
import styles from "./ToastHost.module.css";
import { currentToast } from "./toasts.ts";

/** Shows the current toast above everything, without keeping taps from what lies beneath. */
export function ToastHost() {
	const toast = useValue(currentToast);
	return (
		<div className={styles.host} role="status" aria-live="assertive">
			{toast && (
				<button
					key={toast.text}
					type="button"
					className={styles.toast}
					data-kind={toast.kind}
					onClick={toast.close}
				>
					<Icon name={toast.kind === "success" ? "done" : "error"} size={45} />
					<span className={styles.text}>{toast.text}</span>
				</button>
			)}
		</div>
	);
}
